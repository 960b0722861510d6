/*
 * Checks the logic behind Pell's messages by its results alone: text or metadata goes in, and
 * chips, names, turns or states come out. Nothing is rendered or mocked. Most tests are tables
 * whose rows each hold one rule, so a new edge case is usually one more row.
 */
import { expect, it } from 'vitest'
import { mergePellChips } from './chip.ts'
import { inferChipsFromSteps } from './chip-rules.ts'
import { advancePellGuide, buildPellGuideMetadata, firstPellGuideTurn } from './guide-flows.ts'
import { readPellGuideState } from './guide-turn.ts'
import { splitPellMessageChips } from './message-chips.ts'
import { extractProjectFromBrief } from './project-brief.ts'
import { parseToolProposal, proposalStatusLabel } from './tool-proposal.ts'
import { shownWelcomeActions } from './welcome.ts'

/**
 * Writes a chip as its id, followed by its label if it has one, so that a row shows both in one
 * string.
 */
const chipsOf = (text: string) =>
  splitPellMessageChips(text).chips.map(({ id, label }) => (label ? `${id} ${label}` : id))

// The first row has the link written first, yet the action leads, as merging sorts by kind. In the
// second, `nowhere` is no screen and `ACTION` matches the pattern but not the exact kind: both
// give no chip, though their markup still leaves the text. The third keeps its numbered list in
// the body, and the bold marks vanish from the label alone.
it.each([
  ['[[link: team]]\n\n\n[[action : start_work | Go ]]', '', ['action:start_work Go', 'link:team']],
  ['Look. [[link: nowhere]][[ACTION: start_work]][[reply: Yes!]] Done', 'Look. \n\n Done', ['reply:yes Yes!']],
  [
    'Which one?\n1. Create my first project\n2. **Café** or tea\n3. Other',
    'Which one?\n1. Create my first project\n2. **Café** or tea\n3. Other',
    ['action:create_first_project', 'link:new-project', 'reply:cafe or tea Café or tea', 'reply:other Other'],
  ],
])('reads the chips of %j and leaves the rest of the text whole', (text, body, chips) => {
  expect(splitPellMessageChips(text).body).toBe(body)
  expect(chipsOf(text)).toEqual(chips)
})

// A bare list that names `team` and `settings` leads nowhere, while the same words in a "How to"
// text give links.
it.each([
  ['How to find a card on the board, step by step', ['action:open_project']],
  ['Comment lire une carte du tableau de bord aujourd’hui', []],
  ['1. a\n2. team\n3. settings', []],
  [
    'How to create your first project: the team, its settings, documents and workflows',
    ['action:create_first_project', 'link:new-project', 'link:team', 'link:preferences'],
  ],
])('leads from the explanation %j to %j', (text, ids) => {
  expect(inferChipsFromSteps(text).map(({ id }) => id)).toEqual(ids)
})

it('takes chips that say the same for one', () => {
  // `Été !` and `ete` both come down to `ete`, and the first one keeps its label. `…` has no
  // letter or digit left, so it says nothing and is dropped.
  const reply = (label: string) => ({ id: label, kind: 'reply', label }) as const
  expect(mergePellChips([reply('Été !')], [reply('ete'), reply('…')])).toEqual([{ ...reply('Été !'), id: 'reply:ete' }])
})

// Rows five and six fall back to `Project`, because what could be the name begins with an article.
// Row six also shows that `ia` is raised only as a word of its own, not inside `sociales`. The
// last row has a name full of signs that mean something in a pattern, which must be escaped to be
// removed from the description.
it.each([
  ["Il s'appellera Atlas, un outil de suivi des chantiers", 'Atlas', 'Un outil de suivi des chantiers.'],
  ['It will be called Nova and it tracks invoices', 'Nova', 'It tracks invoices.'],
  ['Mon projet «Jardin partagé» pour le quartier', 'Jardin partagé', 'Mon projet «Jardin partagé» pour le quartier.'],
  ['Customer Portal Revamp: a new portal for our clients', 'Customer Portal Revamp', 'A new portal for our clients.'],
  ["Il s'appellera le projet X", 'Project', "Il s'appellera le projet X."],
  ['un outil ia pour suivre les factures sociales', 'Project', 'Un outil IA pour suivre les factures sociales.'],
  ['Named C++ (test), for sums', 'C++ (test)', 'For sums.'],
])('finds the name and the description in %j', (brief, name, description) => {
  expect(extractProjectFromBrief(brief, 'Project')).toEqual({ name, description })
})

it('goes through a guide, and forgets nothing that was answered', () => {
  const next = (flow: 'create_first_project' | 'refine_configuration', step: string, answer: object, answers = {}) =>
    advancePellGuide(flow, step, answer, answers)
  // Compared again below: the guide must return new answers and leave these alone.
  const before = { kind: 'ops' }
  const ready = next('create_first_project', 'brief', { text: ' Called Nova, it tracks invoices ' }, before)
  expect(ready.turn).toMatchObject({ step: 'ready', launchWizard: true, bodyParams: { name: 'Nova' } })
  expect(ready.answers).toMatchObject({ kind: 'ops', projectName: 'Nova', projectDescription: 'It tracks invoices.' })
  expect(before).toEqual({ kind: 'ops' })
  const ended = next('refine_configuration', 'focus', { choiceId: 'autonomy' })
  expect([ended.turn.done, ended.turn.assistChips.map(({ id }) => id)]).toEqual([
    true,
    ['link:team', 'link:preferences'],
  ])
  // Each object inherits `toString`, so this id would find something in a table that is read
  // without an own-key check.
  expect(next('refine_configuration', 'focus', { choiceId: 'toString' }).turn).toMatchObject({
    step: 'focus',
    bodyKey: 'pell.guide.unavailable',
    done: true,
  })
})

it('reads back what a guide wrote, and nothing else', () => {
  const written = buildPellGuideMetadata('refine_configuration', firstPellGuideTurn('refine_configuration'), { a: 'b' })
  // The clone shares no object with the original, so equality here rests on content alone.
  expect(readPellGuideState(structuredClone(written))).toEqual(written)
  expect(readPellGuideState({ ...written, step: '' })).toBeUndefined()
  expect(readPellGuideState({ ...written, flow: 'x' })).toBeUndefined()
  // Each entry breaks one rule: a choice without a label key, a chip that is a reply, a key one
  // character over the limit of 64, and an empty answer. `done: 1` below is truthy but not `true`.
  const odd = {
    choices: [{ id: 'x' }],
    assistChips: [{ kind: 'reply', label: 'x' }],
    answers: { ['k'.repeat(65)]: 'x', e: '' },
  }
  expect(readPellGuideState({ ...written, ...odd, done: 1 })).toMatchObject({
    choices: [],
    assistChips: [],
    answers: {},
    done: false,
  })
})

// Without a first step among the actions, the welcome falls back to two buttons, and the second
// depends on whether creating a project was offered. In the third row a string and an object name
// the same action and become one. The last is no list, so nothing is offered.
it.each([
  [
    ['refine_configuration', 'discover_quillon'],
    ['start_work', 'open_project'],
  ],
  [
    ['create_first_project', 'open_project'],
    ['start_work', 'create_first_project'],
  ],
  [['resume_brief', { id: 'resume_brief' }, 'no action'], ['resume_brief']],
  ['start_work', []],
])('offers for the welcome %j the buttons %j', (actions, ids) => {
  expect(shownWelcomeActions({ kind: 'pell_welcome', actions })).toEqual(ids)
})

it('knows how a proposal stands, whoever says so', () => {
  const message = (proposal: object, metadata = {}, more = {}) => ({ contentJson: { proposal, ...more }, metadata })
  // An id alone is not enough: without a tool there is no proposal.
  expect(parseToolProposal(message({ id: 'p' }))).toBeUndefined()
  expect(parseToolProposal({ contentJson: null, metadata: { proposalId: 'p' } })).toBeUndefined()
  const statusOf = (...of: Parameters<typeof message>) => parseToolProposal(message(...of))?.status
  expect(statusOf({ id: 'p', toolId: 't' }, { proposalStatus: 'rejected' })).toBe('rejected')
  // No status is given here; the picture itself proves the approval.
  const drawn = { generatedMediaAssets: [{ id: 'i', title: 'Harbour' }] }
  expect(statusOf({ id: 'p', toolId: 'generate_image' }, {}, drawn)).toBe('approved')
  // A status that nobody knows reads as pending.
  expect(proposalStatusLabel('x', 'expired')).toBe('appChat.proposalStatusPending')
})
