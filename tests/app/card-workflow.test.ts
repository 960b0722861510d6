/*
 * Runs agent workflows and missions from an opened card and compares what the page says with the
 * runs and missions in the cloud. The tests share one opener, which starts the program and hands
 * back the cloud, so that rows can be prepared before the card is shown. Decisive buttons are
 * double-clicked, and where a second effect could show, the rows are counted afterwards. Long
 * timeouts leave room for agents that work in the background.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { missions } from '../../cloud/agents/missions.ts'
import { proposals } from '../../cloud/agents/proposals.ts'
import { cardConfigurations, pipelines } from '../../cloud/pipelines/pipelines.ts'
import { pipelineRuns } from '../../cloud/pipelines/pipeline-runs.ts'
import { attentions } from '../../cloud/projects/card-talk.ts'
import { changeCard } from '../../cloud/projects/cards.ts'
import { agentUserId } from '../../cloud/seed/agents.ts'
import { PLACES, type SeedPlace } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * Starts the program but does not go to the card yet: the caller calls open() once its rows are in
 * place. The program lands in the shared variable, where afterEach finds it. The language picks
 * the seeded place, the speaker and the workspace slug together, so these have to belong to each
 * other.
 */
async function openCard(language: Language, name: keyof SeedPlace['cards']) {
  const place = PLACES.find((other) => other.language === language)!
  program = await Program.start({ language, as: SPEAKERS[language] })
  const card = place.cards[name]
  const slug = language === 'en' ? 'default' : 'atelier'
  const { page, cloud } = program
  const open = () => program.goTo(`/o/acme/w/${slug}/projects/${card.project.id}?view=tasks&card=${card.id}`)
  const button = (...words: Words) => page.getByRole('button', { name: textIn(language, ...words), exact: true })
  return { page, cloud: cloud.cloud, place, card, open, button }
}

it.each<Language>(['en', 'fr'])(
  'hands a failed step of a workflow to another agent: %s',
  async (language) => {
    const { page, cloud, card, open, button } = await openCard(language, 'offline')
    const run = pipelineRuns(cloud).find(({ cardId }) => cardId === card.id)!
    await open()
    // The failure message names the step and the agent, so both are read from the run before a
    // replacement changes the binding.
    const step = run.steps[0]!.label!
    const agent = run.agentBindings!.assignedAgentName!
    await page.getByText(textIn(language, 'pipelines.launch.failureTitle', { step, agent })).waitFor()
    await program.look('workflow-recovery', '[role=dialog]')
    await button('pipelines.launch.chooseReplacement').click()
    await page.getByLabel(textIn(language, 'pipelines.launch.replacementAgent')).click()
    // Counts from zero, so this takes the second agent in the list.
    await page.getByRole('option').nth(1).click()
    await button('pipelines.launch.replaceAndRetry').dblclick()
    // Reads the same object that was found before the page opened, so the check relies on the
    // cloud changing this run in place.
    await vi.waitFor(() => expect(run.status).toBe('waiting_approval'), 30_000)
    await page.getByText(textIn(language, 'pipelines.launch.status.waiting_approval')).waitFor()
  },
  120_000,
)

it('starts a workflow with the answers that it asks for', async () => {
  const { page, cloud, card, open, button } = await openCard('en', 'search')
  await open()
  await button('pipelines.context.run').click()
  // A colleague has the same card open, and answers something else.
  const workflow = pipelines(cloud).find(({ startConfig }) =>
    startConfig.inputs.some(({ name }) => name === 'Version'),
  )!
  const { id: inputId } = workflow.startConfig.inputs.find(({ type }) => type === 'number')!
  const values = [{ inputId, type: 'number', value: 20 } as const]
  // The key joins workflow and card, so the answers belong to this pair. They are stored while the
  // launch form is already open, and the 20 must still turn up in the snapshot of the run, beside
  // the version typed here.
  cardConfigurations(cloud).put({ id: `${workflow.id}:${card.id}`, values })
  await button('pipelines.launch.useAgent', { agent: 'Quill' }).click()
  // Nobody has to leave the last field first.
  await page.getByRole('textbox', { name: 'Version' }).fill('2.4')
  await button('pipelines.launch.cta').dblclick()
  // The card's tile behind it says so too, once it has heard of it.
  await page
    .getByTestId('stacked-panel')
    .getByText(textIn('en', 'pipelines.launch.status.running'), { exact: true })
    .waitFor()
  // The double click on the start button must leave one running run for this card, not two.
  const started = pipelineRuns(cloud).filter(({ cardId, status }) => cardId === card.id && status === 'running')
  expect(started).toHaveLength(1)
  // An array has to match in length as well, so the snapshot must hold five values in this order.
  // An empty object accepts whatever object stands in its place.
  expect(started[0]!.inputSnapshot!.values).toMatchObject([
    { agentName: 'Quill' },
    { value: '2.4' },
    {},
    { value: 20 },
    {},
  ])
}, 120_000)

it('shows on the card that its agent asks first, and lets it go on', async () => {
  const { page, cloud, place, card, open, button } = await openCard('en', 'search')
  // Empties the three tables, so that the first mission found later is the one started here and
  // seeded questions cannot keep the attention list from becoming empty.
  for (const table of [missions(cloud), attentions(cloud), proposals(cloud)])
    for (const { id } of table.all()) table.remove(id)
  changeCard(cloud, card.id, { assigneeIds: [agentUserId(place, 'patch')] })
  await open()
  await button('card.mission.run').click()
  // The button appears when the mission has got as far as its question, hence a much longer wait
  // than for an ordinary click.
  await button('card.mission.blocked').click({ timeout: 60_000 })
  // Its name says what is approved, too.
  await page.getByRole('button', { name: textIn('en', 'card.attention.approveRelaunch') }).dblclick()
  await page.getByText(textIn('en', 'card.attention.empty')).waitFor()
  await vi.waitFor(() => expect(missions(cloud).all()[0]?.status).toBe('completed'), 30_000)
  expect(missions(cloud).all()).toHaveLength(1)
  // This count does not wait, so it comes after the mission has completed, when an error from the
  // second click would have had time to show.
  expect(await page.getByText(textIn('en', 'api.error.cardNotRunnable')).count()).toBe(0)
}, 120_000)
