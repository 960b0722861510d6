/*
 * Checks the onboarding logic from the options shown to the slides and blueprints that result. A
 * small set of questions serves several tests, and choose runs a press through answersAfterChoice,
 * so later steps work on answers that the real code built. The logic returns new answers rather
 * than changing the old ones, so no test needs to reset anything.
 */
import { describe, expect, it } from 'vitest'
import type { AgentBlueprint, SetupWizardOption, SetupWizardQuestion } from '../../../api/setup-wizard.ts'
import { answersAfterChoice, answersAfterText, ownDomains } from './answering.ts'
import { normalizeAgentBlueprints, splitRuleSentences } from './blueprints.ts'
import { type Answers, DEFAULT_MEMORY } from './catalogue.ts'
import { actionAllowed, offeredConnections } from './draft.ts'
import { deriveOptimization } from './optimization.ts'
import { answerSelectedIds, defaultAnswers, visibleOptions } from './options.ts'
import { buildOnboardingSlides } from './slides.ts'

/**
 * Id, value and label are the same here, so these tests can't tell a match by id from one by
 * value.
 */
const option = (id: string, metadata: Record<string, unknown> = {}, recommended = false): SetupWizardOption => ({
  id,
  value: id,
  label: id,
  recommended,
  metadata,
})
/**
 * The mode is always 'single'; questions that take several answers here do so through their id in
 * MULTIPLE_CHOICE_QUESTION_IDS.
 */
const question = (id: string, ...options: SetupWizardOption[]): SetupWizardQuestion => ({
  id,
  question: id,
  options,
  selectionMode: 'single',
  allowCustom: false,
})
const DOMAIN = question('business_domain', option('legal'), option('finance'), option('tech'), option('other'))
/**
 * 'issues' implies the source 'github', while 'cards' is the default through its recommendation.
 */
const WORK = question('work_intake', option('cards', {}, true), option('issues', { impliedSourceIds: ['github'] }))
const SOURCES = question(
  'primary_sources',
  option('documents', {}, true),
  option('github', { requiresConnection: true }),
)
/**
 * 'team_shape' is the one question here that can be answered before a domain is chosen.
 */
const QUESTIONS = [DOMAIN, WORK, SOURCES, question('team_shape', option('small'))]
/**
 * The id must exist among the options; the assertion hides a misspelt one from the compiler.
 */
const choose = (answers: Answers, of: SetupWizardQuestion, id: string) =>
  answersAfterChoice(
    QUESTIONS,
    answers,
    of,
    of.options.find((each) => each.id === id)!,
  )

describe('options', () => {
  it('shows an option of several domains once, as the first chosen domain has it', () => {
    // 'mail' comes in two variants, and the recommended one belongs to the second chosen domain.
    const twice = question(
      'work_intake',
      option('mail', { domain: 'finance' }, true),
      option('open'),
      option('mail', { domain: 'legal' }),
      option('code', { domain: 'tech' }),
    )
    const shown = visibleOptions(twice, 'legal, finance')
    // The 'legal' variant is shown because that domain was chosen first, yet it takes over the
    // recommendation of the 'finance' one. 'code' is left out, and 'open' follows because it has
    // no domain.
    expect(shown.map(({ id, recommended, metadata }) => [id, recommended, metadata?.['domain']])).toEqual([
      ['mail', true, 'legal'],
      ['open', false, undefined],
    ])
    // When no option fits the domain, all are shown rather than none.
    const foreign = question('setup_goal', option('a', { domain: 'tech' }))
    expect(visibleOptions(foreign, 'legal')).toHaveLength(1)
  })

  it('answers at first only what no business domain decides', () => {
    expect(Object.keys(defaultAnswers(QUESTIONS))).toEqual(['team_shape'])
  })
})

describe('answers', () => {
  it('chooses the sources that the way of working implies', () => {
    // Choosing 'tech' fills in 'cards' and 'documents' as recommended defaults. The press on
    // 'issues' then adds to both answers.
    const answers = choose(choose({}, DOMAIN, 'tech'), WORK, 'issues')
    expect(answerSelectedIds(answers['work_intake'])).toEqual(['cards', 'issues'])
    expect(answerSelectedIds(answers['primary_sources'])).toEqual(['documents', 'github'])
  })

  it('keeps a domain in the person’s own words while others are chosen', () => {
    // The text replaces the answer 'other', but the id 'other' stays selected and keeps the words
    // alive through the next choice.
    const own = answersAfterText(choose({}, DOMAIN, 'other'), DOMAIN, 'Wine growing,Film')
    const both = choose(own, DOMAIN, 'tech')
    expect(ownDomains(DOMAIN, both['business_domain'])).toEqual(['Wine growing', 'Film'])
    expect(answerSelectedIds(both['business_domain'])).toEqual(['other', 'tech'])
    // A second press on 'other' unchooses it, and the words go with it.
    expect(ownDomains(DOMAIN, choose(both, DOMAIN, 'other')['business_domain'])).toEqual([])
  })

  // Modes are listed in the order workflow, routing, review, handoff, which has to match the key
  // order of the derived object. The last row shows that unrestricted autonomy outweighs regulated
  // data.
  it.each([
    [{ business_domain: 'tech' }, ['agentic_sprint', 'specialized', 'standard', 'suggested']],
    [{ business_domain: 'finance' }, ['lean_review', 'balanced', 'standard', 'manual']],
    [
      { business_domain: 'hr', automation_level: 'fast' },
      ['delivery_control', 'balanced', 'minimal', 'automatic_low_risk'],
    ],
    [{ automation_level: 'guarded' }, ['agentic_sprint', 'cost_guarded', 'strict', 'manual']],
    [
      { sensitivity_level: 'regulated', autonomy_scope: 'act_unrestricted' },
      ['agentic_sprint', 'balanced', 'minimal', 'automatic_low_risk'],
    ],
  ])('%j decides how agents work together', (chosen, modes) => {
    // The selected id is set without a list of ids, the form of a single choice.
    const answers = Object.entries(chosen).map(([questionId, id]) => [
      questionId,
      { questionId, answer: id, selectedOptionId: id },
    ])
    expect(Object.values(deriveOptimization(Object.fromEntries(answers)))).toEqual(modes)
  })
})

it('has three slides, or up to eleven for who wants to decide more', () => {
  const answers = choose(choose({}, DOMAIN, 'tech'), WORK, 'issues')
  // The third and the last argument both change the count: three slides here, eight with both
  // false, eleven with only the third true.
  expect(buildOnboardingSlides(answers, QUESTIONS, true, undefined, true)).toHaveLength(3)
  expect(buildOnboardingSlides(answers, QUESTIONS, false, undefined, false)).toHaveLength(8)
  const all = buildOnboardingSlides(answers, QUESTIONS, true, undefined, false).map(({ key }) => key)
  expect(all).toHaveLength(11)
  expect(all.slice(-3)).toEqual(['assistants_review', 'preview', 'connection_queue'])
  // The chosen 'github' source ends as 'plugins' because the kind is read from metadata, not from
  // the option's id, and its metadata only asks for a connection.
  expect(offeredConnections(QUESTIONS, answers, undefined)).toEqual(['plugins'])
  expect(offeredConnections(QUESTIONS, {}, undefined)).toEqual(['github', 'desktop', 'plugins'])
})

it('sends assistants without blanks, repetitions and unknown skills', () => {
  // Spoilt on purpose: a blank name, a repeated and an unknown skill, rules that match once their
  // spaces collapse, one rule that is too long, and a memory without a value.
  const blueprint: AgentBlueprint = {
    templateId: 'developer',
    enabled: true,
    name: ' ',
    description: ' Codes ',
    autonomyMode: 'approval',
    configurationMode: 'simple',
    skillSlugs: ['clean-code', 'juggling', 'clean-code', ' risk-review '],
    rules: ['Be  kind.', 'Be kind.', ' ', 'x'.repeat(300)],
    memories: [DEFAULT_MEMORY, { ...DEFAULT_MEMORY, value: ' Thursday ', confidence: 1.7 }],
  }
  const [sent] = normalizeAgentBlueprints([blueprint])
  expect(sent).toMatchObject({ name: 'developer', description: 'Codes', skillSlugs: ['clean-code', 'risk-review'] })
  expect(sent!.rules).toEqual(['Be kind.', 'x'.repeat(240)])
  expect(sent!.memories).toMatchObject([{ value: 'Thursday', confidence: 1 }])
  expect(splitRuleSentences('Sort mails. Answer them!')).toEqual(['Sort mails.', 'Answer them!'])
})

it('allows a change only with every right that it needs', () => {
  const action = { id: 'a', blockId: 'a', kind: 'create', title: '', enabledByDefault: true } as const
  // No permission is named, so holding none is enough.
  expect(actionAllowed(action, [])).toBe(true)
  const strict = { ...action, permissions: ['workspace.update', 'project.create'] as const }
  // One of two required permissions is held, which doesn't suffice.
  expect(actionAllowed({ ...strict, permissions: [...strict.permissions] }, ['project.create'])).toBe(false)
})
