/*
 * Follows missions of a card's agent through the real Codex tool, while a scripted model decides
 * what the tool is told. One tool and its repository serve all tests; `openCard()` starts a
 * program, clears the waiting work, links the repository and opens the card. The tests set the
 * model's behaviour with `codex.play` before they press the button, then compare the card's panel
 * with the missions, attentions and comments in the cloud.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { afterEach, beforeAll, afterAll, expect, it, vi } from 'vitest'
import { missions } from '../../cloud/agents/missions.ts'
import { proposals } from '../../cloud/agents/proposals.ts'
import { attentions, comments } from '../../cloud/projects/card-talk.ts'
import { changeCard } from '../../cloud/projects/cards.ts'
import { agentUserId } from '../../cloud/seed/agents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { RepositoryRegistryService } from '../../main/services/repositories/registry.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import type { ModelStep } from '../support/fake-model.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { startRealTool } from '../support/real-tools.ts'
import { textIn } from '../support/texts.ts'

let codex: Awaited<ReturnType<typeof startRealTool>>
let program: Program | undefined
// Started once for the whole run, with up to five minutes for it, as the tests only exchange the
// model's script.
beforeAll(async () => {
  codex = await startRealTool('codex')
}, 300_000)
afterEach(async () => {
  await program?.dispose()
  // Forgotten after its end, so that a test that fails before starting its own program doesn't
  // dispose of this one again.
  program = undefined
})
afterAll(() => codex.dispose())

/**
 * What the model says and what the panel is expected to show, by language. `command` is the
 * panel's wording for a shell command with `sleep 3`, not something the model sends.
 */
const WORDS = {
  en: {
    slug: 'default',
    first: 'I read the code first.',
    command: 'Runs sleep 3',
    said: 'The checkout has three steps now.',
    report: (said: string) =>
      `**Summary**\n${said} See \`src/steps.ts\`.\n\n**Changes**\n- src/steps.ts\n\n**Verification**\n12 tests passed, 0 tests failed\n\n**Blockers**\nNone.`,
  },
  fr: {
    slug: 'atelier',
    first: 'Je lis d’abord le code.',
    command: 'Lance sleep 3',
    said: 'Le panier a maintenant trois étapes.',
    report: (said: string) =>
      `**Résumé**\n${said} Voir \`src/steps.ts\`.\n\n**Changements**\n- src/steps.ts\n\n**Vérification**\nAucun test n’a échoué\n\n**Bloqueurs**\nAucun.`,
  },
}

/**
 * Builds the machine-readable line that ends an answer. `fields` is spread last and therefore
 * replaces defaults: `result({})` reports success, and `needs_input` with `objectiveMet: false`
 * turns it into a question.
 */
const result = (fields: object) =>
  `QUILLON_RESULT: ${JSON.stringify({
    resolutionStatus: 'done',
    objectiveMet: true,
    outputVariables: {},
    verification: { status: 'passed', summary: 'Ran the tests' },
    remainingWork: [],
    completedSubtaskIds: [],
    completedChecklistItemIds: [],
    ...fields,
  })}`

/** A card whose agent works in a repository of this computer. */
async function openCard(language: Language) {
  const place = PLACES.find((other) => other.language === language)!
  const { workspaceId, web: project } = place
  const { PATH = '', OPENAI_API_KEY = '' } = process.env
  // Only these two variables are handed on explicitly, each as an empty text when it isn't set.
  program = await Program.start({ language, as: SPEAKERS[language], env: { PATH, OPENAI_API_KEY } })
  const { page } = program
  const { cloud } = program.cloud
  // Emptied so that the last mission in the table is the one a test has started, and counts such
  // as 2 need no correction.
  for (const { id } of missions(cloud).all()) missions(cloud).remove(id)
  for (const { id } of attentions(cloud).all()) attentions(cloud).remove(id)
  // An agent goes on only when nothing waits for a person any more.
  for (const { id } of proposals(cloud).all()) proposals(cloud).remove(id)
  const card = place.cards.checkout
  // The card must belong to the agent before it is opened, as its button for running depends on
  // whom it is assigned to.
  changeCard(cloud, card.id, { assigneeIds: [agentUserId(place, 'quill')] })
  const registry = new RepositoryRegistryService(program.dataFile('repositories.json'))
  const { id } = await registry.addRepository(codex.repository)
  await registry.linkProject(id, { workspaceId, projectId: project.id, projectName: project.name })
  // The page hands the workspace over that it shows first: that must not come after this choice.
  const isHandedOver = () => page.evaluate(async () => (await window.quillon!.session.get()).selectedWorkspace?.id)
  // Waits for the page's own choice of workspace, which would otherwise replace the one made next.
  await expect.poll(isHandedOver).toBeTruthy()
  await page.evaluate(async (workspace) => {
    await window.quillon!.workspaces.select(workspace)
    await window.quillon!.localExecution.setSettings({ enabled: true })
  }, workspaceId)
  // The card is opened last, when the repository is linked and local execution is on.
  await program.goTo(`/o/acme/w/${WORDS[language].slug}/projects/${project.id}?view=tasks&card=${card.id}`)
  const panel = page.getByRole('dialog').filter({ hasText: card.title })
  const button = (key: TextKey) => panel.getByRole('button', { name: textIn(language, key), exact: true })
  // `run` reads the latest mission anew on each call and gives undefined while there is none;
  // after a retry or an answer it means the newer one.
  return { cloud, page, panel, button, card, run: () => missions(cloud).all().at(-1) }
}

it.each<Language>(['en', 'fr'])(
  'follows an agent from its start to its report: %s',
  async (language) => {
    const { first, command, said, report } = WORDS[language]
    mkdirSync(path.join(codex.repository, 'src'), { recursive: true })
    writeFileSync(path.join(codex.repository, 'src/steps.ts'), 'export const steps = 4\n')
    // The index is the number of tool results the model has received. With 0 it speaks and lists
    // the folder, with 1 it waits and changes 4 to 3 in the file, and with 2 there is no step
    // left, so the report follows.
    const steps: ModelStep[] = [
      { say: first, tool: 'exec_command', input: { cmd: 'ls src' } },
      { tool: 'exec_command', input: { cmd: 'sleep 3; sed -i s/4/3/ src/steps.ts' } },
    ]
    codex.play(({ results }) => steps[results] ?? { answer: `${report(said)}\n\n${result({})}` })

    const { cloud, page, panel, button, card, run } = await openCard(language)
    await button('card.mission.run').click()
    await button('aiActivity.action.cancelMission').waitFor()
    await panel.getByText(command).first().waitFor({ timeout: 60_000 })
    // While the agent works, it must not be possible to start it a second time.
    expect(await button('card.mission.run').count()).toBe(0)
    await program!.look('mission-running', '[role=dialog]')

    // Looks every 20 ms, because the moment found here is the start of the three seconds allowed
    // to the report.
    await vi.waitFor(() => expect(run()?.status).toBe('completed'), { timeout: 60_000, interval: 20 })
    const endedAt = Date.now()
    await panel.getByText(said).waitFor()
    expect(Date.now() - endedAt).toBeLessThan(3000)
    await button('card.mission.replay').waitFor()
    // Gives a late duplicate time to appear; counting at once could miss it.
    await page.waitForTimeout(2500)
    expect(await panel.getByText(said).count()).toBe(1)
    // The closing line is meant for the program and must not appear in what people read.
    expect(await panel.getByText('QUILLON_RESULT').count()).toBe(0)
    // Whoever reads at the end stays there.
    expect(await button('card.activityFeed.newActivity').count()).toBe(0)
    // The report must be stored as the card's latest comment too, not only shown in the panel.
    expect(comments(cloud).of('taskId', card.id).at(-1)!.content).toContain(said)
    await program!.look('mission-report', '[role=dialog]')

    await panel.getByRole('link', { name: 'src/steps.ts' }).first().click()
    // The 3 comes from the agent's `sed`, so the link leads to the changed file in the repository.
    await page.getByText('export const steps = 3').waitFor()
    await program!.look('mission-file')
  },
  180_000,
)

it('goes on by itself after the cloud was away, and shows what came while nothing was heard', async () => {
  const { said, report } = WORDS.en
  const wait = { tool: 'exec_command', input: { cmd: 'sleep 9; echo done > result.txt' } }
  // Without results the model asks for the command, and with one it reports. The mission can
  // therefore finish only after the nine seconds of sleep.
  codex.play(({ results }) => (results ? { answer: `${report(said)}\n\n${result({})}` } : wait))
  const { cloud, page, panel, button, run } = await openCard('en')
  await button('card.mission.run').click()
  await panel.getByText('Runs sleep 9').waitFor({ timeout: 60_000 })
  // Names neither path nor method, so it isn't limited to one kind of request, and it lasts until
  // the faults are cleared.
  cloud.faults.add({ kind: 'refuse', status: 503, times: Infinity })
  // Cuts the live connection as well; refused requests alone would leave the page its news.
  cloud.realtime.drop()
  // Ten seconds are longer than the command's nine, so the work ends while the cloud can't be
  // reached.
  await page.waitForTimeout(10_000)
  // Without word from the cloud, the panel must not yet offer what belongs to a finished mission.
  expect(await button('card.mission.replay').count()).toBe(0)
  cloud.faults.clear()
  await vi.waitFor(() => expect(run()?.status).toBe('completed'), { timeout: 60_000, interval: 50 })
  await panel.getByText(said).waitFor({ timeout: 10_000 })
  await button('card.mission.replay').waitFor()
}, 180_000)

const QUESTION = {
  en: { title: 'Which step should go first?', answers: ['The address', 'The payment'] },
  fr: { title: 'Quelle étape retirer d’abord ?', answers: ['L’adresse', 'Le paiement'] },
}

it.each<Language>(['en', 'fr'])(
  'asks a person, and goes on with the answer: %s',
  async (language) => {
    const { said, report } = WORDS[language]
    const { title, answers } = QUESTION[language]
    // The question comes first and the numbered answers follow: `Which step should go first?`, `1.
    // The address`, `2. The payment`. The buttons show the answers without their numbers.
    const remainingWork = [title, ...answers.map((answer, at) => `${at + 1}. ${answer}`)]
    const asking = result({ resolutionStatus: 'needs_input', objectiveMet: false, remainingWork })
    codex.play(() => ({ answer: `${title}\n\n${asking}` }))
    const { cloud, page, panel, button, card, run } = await openCard(language)
    await button('card.mission.run').click()
    await button('card.mission.blocked').click({ timeout: 60_000 })
    // Kept before answering, because `run()` will mean the next mission afterwards.
    const [first, asked] = [run()!.id, attentions(cloud).of('cardId', card.id)[0]!]

    // The script changes before the answer is given; otherwise the next mission would ask the same
    // question again.
    codex.play(() => ({ answer: `${report(said)}\n\n${result({})}` }))
    const answer = page.getByRole('button', { name: answers[1]!, exact: true })
    await answer.waitFor()
    await program!.look('mission-question', '[role=dialog]')
    await answer.click()
    // As long as the latest mission is the first one, the expression is false. Only a second
    // mission can bring `completed`.
    await vi.waitFor(() => expect(run()?.id !== first && run()?.status).toBe('completed'), 60_000)
    expect(attentions(cloud).get(asked.id)).toMatchObject({ status: 'resolved', resolutionText: answers[1] })
    // Answering starts one further mission, not several.
    expect(missions(cloud).all()).toHaveLength(2)
    await page.keyboard.press('Escape')
    await panel.getByText(said).first().waitFor()
  },
  180_000,
)

it('says that the work was stopped, and tries again once', async () => {
  // Ignores the results, so the mission wouldn't come to an end by itself and has to be stopped.
  codex.play(() => ({ tool: 'exec_command', input: { cmd: 'sleep 30' } }))
  const { cloud, page, panel, button, run } = await openCard('en')
  await button('card.mission.run').click()
  await panel.getByText('Runs sleep 30').first().waitFor({ timeout: 60_000 })
  // `void` drops the promise, so the test goes on without waiting for the stop and watches the
  // panel instead.
  await page.evaluate((id) => void window.quillon!.localExecution.stopRun(id), run()!.id)
  await button('card.mission.blocked').click({ timeout: 60_000 })
  const choices = page.getByRole('group', { name: textIn('en', 'card.attention.chooseNext') })
  const choice = (key: TextKey) => choices.getByRole('button', { name: textIn('en', key), exact: true })
  await choice('card.attention.action.desktop').waitFor()
  await choice('card.attention.action.other').waitFor()
  await program!.look('mission-stopped', '[role=dialog]')
  // A double click stands for an impatient user: both clicks together may start only one mission.
  await choice('card.attention.action.retry').dblclick()
  await vi.waitFor(() => expect(run()?.status).toBe('running'), 60_000)
  // The stopped mission and its one retry.
  expect(missions(cloud).all()).toHaveLength(2)
}, 180_000)

it('guides the agent with a text and a picture', async () => {
  const { said, report } = WORDS.en
  const words = 'Only the steps, please.'
  // The model keeps asking for another `sleep 4` until the guidance stands in the text it gets. A
  // completed mission thus proves that the words reached the agent during its work.
  codex.play(({ text }) =>
    text.includes(words)
      ? { answer: `${report(said)}\n\n${result({})}` }
      : { tool: 'exec_command', input: { cmd: 'sleep 4' } },
  )
  const { page, panel, button, run } = await openCard('en')
  await button('card.mission.run').click()
  await panel.getByText('Runs sleep 4').first().waitFor({ timeout: 60_000 })
  const png = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  // The picture is passed from memory, so no file has to exist on disk. Its name is what the
  // attachment's button is found by later.
  await panel
    .locator('input[type=file]')
    .setInputFiles({ name: 'steps.png', mimeType: 'image/png', buffer: Buffer.from(png, 'base64') })
  await panel.getByRole('textbox').fill(words)
  await program!.look('mission-guidance', '[role=dialog]')
  // Sends the text and the picture together; both were put in before.
  await page.keyboard.press('Enter')
  // Waits until the guidance is marked as taken up, which may need the running command to end
  // first.
  await panel.getByText(textIn('en', 'card.activityFeed.guidanceConsumed')).waitFor({ timeout: 60_000 })
  await panel.getByRole('button', { name: textIn('en', 'comments.openAttachment', { name: 'steps.png' }) }).waitFor()
  await vi.waitFor(() => expect(run()?.status).toBe('completed'), 60_000)
  await panel.getByText(said).first().waitFor()
}, 180_000)
