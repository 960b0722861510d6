/*
 * Tries workflows from the editor and follows the test run over a connection that the test cloud
 * breaks on purpose. `openEditor` starts the program, points a board at the workflow needed here
 * and returns the locators and texts for it. The tests then compare three sides: what the panel
 * says, what the cloud's run row holds, and what the program has gathered or stored by itself.
 * Faults are added before the test run is started, so that its first connection already meets
 * them.
 */
import { afterEach, expect, it } from 'vitest'
import { pipelineRuns, storedEvents } from '../../cloud/pipelines/pipeline-runs.ts'
import { cards } from '../../cloud/projects/cards.ts'
import { scopes, scopeViews } from '../../cloud/projects/scopes.ts'
import { PLACES, seedId } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/** The editor of a workflow that has every kind of step, two gates in a row among them. */
async function openEditor(language: Language) {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const { cloud } = program.cloud
  const isFrench = language === 'fr'
  const place = PLACES[isFrench ? 1 : 0]
  const view = scopeViews(cloud).find(
    ({ type, scopeId, settings }) =>
      type === 'pipeline' && Boolean(settings.pipelineId) && scopes(cloud).get(scopeId)?.projectId === place.web.id,
  )!
  // Must come before `goTo`, so that the page loads the board with this workflow and not with the
  // one it was seeded with.
  scopeViews(cloud).change(view.id, { settings: { pipelineId: seedId(18, isFrench ? 111 : 11) } })
  const home = `/o/acme/w/${isFrench ? 'atelier' : 'default'}`
  const address = `${home}/projects/${place.web.id}?scope=${view.scopeId}&view=${view.id}`
  await program.goTo(address)
  // Bound to the language, so `button` and `tab` below take a key and any values for it and search
  // for the text that this user sees.
  const say = (...words: Words) => textIn(language, ...words)
  return {
    page,
    cloud,
    place,
    home,
    address,
    say,
    button: (...words: Words) => page.getByRole('button', { name: say(...words), exact: true }),
    tab: (...words: Words) => page.getByRole('tab', { name: say(...words) }),
    panel: page.getByRole('region', { name: say('pipelines.testRun.panel') }),
  }
}

it.each<Language>(['en', 'fr'])(
  'tries a workflow for real, answers its gate once, and misses nothing over a bad line: %s',
  async (language) => {
    const { page, cloud, place, button, tab, panel, say } = await openEditor(language)
    const card = place.cards.pricing
    await button('pipelines.testRun.button').click()
    await button('pipelines.testRun.cardTab').click()
    await page.getByRole('button', { name: `${say('pipelines.testRun.selectProject')} —` }).click()
    await page.getByRole('option', { name: place.web.name }).click()
    await page.getByRole('row', { name: card.title }).click()
    await tab('pipelines.testRun.modeWet').click()
    await program.look('workflow-test-setup', '[role=dialog]')

    // Each of three connections is cut after seven events, and the next one is left whole. That
    // makes the four connections whose events are compared at the end.
    cloud.faults.add({ kind: 'cut', method: 'GET', path: '/pipeline-runs/', events: 7, times: 3 })
    await button('pipelines.testRun.startTest').click()
    await panel.waitFor()
    const asked = (step: string) => panel.getByText(say('pipelines.testRun.approvalNeeded', { step }))
    // Found by its status alone, which is enough while one test is running. It has to be fetched
    // before the run completes, and the row is kept to follow its results.
    const run = pipelineRuns(cloud).find(({ status }) => status === 'test_running')!
    await asked(run.steps[5]!.label!).waitFor()
    // The second click meets no other gate. That one opens by itself after a while.
    await button('pipelines.testRun.approvalApprove').dblclick()
    // Steps 5 and 6 are the two gates in a row. The approval of the first must lead to the
    // question of the second, still without a result.
    await asked(run.steps[6]!.label!).waitFor()
    expect(run.stepResults.some(({ stepIndex }) => stepIndex === 6)).toBe(false)
    await program.look('workflow-test-gate')
    await panel.getByText(say('pipelines.testRun.statusCompleted'), { exact: true }).first().waitFor()
    // The test ran for real, so the card in the cloud must have moved, not just the panel's
    // account of it.
    expect(cards(cloud).get(card.id)!.status).toBe('done')

    // What the program has gathered over four connections is what the cloud has kept.
    await tab('pipelines.testRun.tabRawData').click()
    const told = JSON.parse(await panel.getByRole('textbox').inputValue()) as { index: number }[]
    // Comparing whole lists catches both kinds of mistake: with 0, 1, 2 kept in the cloud, a lost
    // event would give 0, 2 and a repeated one 0, 1, 1, 2.
    expect(told.map(({ index }) => index)).toEqual(storedEvents(run).map(({ index }) => index))
    for (const name of ['tabVariables', 'tabPrompts', 'tabSummary', 'tabTimeline'] as const) {
      await tab(`pipelines.testRun.${name}`).click()
      // Cuts `tab` off the key to name the picture, so `tabRawData` would give `rawdata` and
      // `tabPrompts` gives `prompts`.
      await program.look(`workflow-test-${name.slice(3).toLowerCase()}`)
    }
    await button('pipelines.testRun.panelRight').click()
    await program.look('workflow-test-beside')
  },
  180_000,
)

it('says when the line is lost, goes on behind it, and leaves a test to the tray', async () => {
  const { page, cloud, button, panel, say, home } = await openEditor('en')
  await button('pipelines.testRun.button').click()
  await page.getByRole('button', { name: /Implement user/ }).click()
  // Four refusals in a row are enough for the panel to give up and report the lost line. They are
  // used up by then, so the press on reconnect gets through.
  cloud.faults.add({ kind: 'refuse', status: 503, method: 'GET', path: '/pipeline-runs/', times: 4 })
  await button('pipelines.testRun.startTest').click()
  await panel.getByText(say('pipelines.testRun.statusConnectionLost')).waitFor()
  await program.look('workflow-test-lost')
  await button('pipelines.testRun.reconnect').click()
  await panel.getByText(say('pipelines.testRun.statusRunning'), { exact: true }).first().waitFor()

  await program.goTo(home)
  // Waits until the editor has gone, so that whatever is stored from here on was not written by
  // its panel.
  await button('pipelines.testRun.button').waitFor({ state: 'detached' })
  const run = pipelineRuns(cloud).find(({ status }) => status === 'test_running')!
  const stored = () => page.evaluate(() => localStorage.getItem('quillon_ai_tasks:v2:user-ada'))
  // The run finishes in the cloud at its own pace, hence the long limit. The program's stored task
  // must then learn of the end, although no panel shows the run.
  await expect.poll(() => run.status, { timeout: 60_000 }).toBe('completed')
  await expect.poll(stored).toContain('"terminalState":"completed"')
}, 120_000)
