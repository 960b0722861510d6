/*
 * Measures the pages that show the runs of agents on the large scenario. It scrolls through the
 * activity of the workspace first, then opens the missions of a single agent twice and scrolls
 * through them. Both parts use one program and one page, so the second starts from what the first
 * has left in memory.
 */
import type { Page } from 'playwright-core'
import { agentConfigId } from '../../cloud/seed/agents.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'
import { framesDuring, measureScroll } from './rows.ts'

const SEEN = 'Look into question 9'

/** From the press on the tab until its missions are there. */
const openRuns = (page: Page) =>
  page.getByRole('tab', { name: 'Runs' }).evaluate(async (tab: HTMLElement, seen) => {
    const start = performance.now()
    tab.click()
    // The words must be off the page before the click, or this wait would end at once.
    while (!document.querySelector('main')!.textContent.includes(seen)) await new Promise((done) => setTimeout(done))
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, SEEN)

async function missionsOfAgent(program: Program): Promise<Measurement[]> {
  const { page } = program
  await program.goTo(`/o/acme/w/default/settings/agents/${agentConfigId(PLACES[0], 'scout')}`)
  await page.getByRole('tab', { name: 'Runs' }).waitFor()
  // The page comes to rest first, so that its own loading is not counted as the opening of the
  // tab.
  await page.waitForTimeout(1000)
  const first = await openRuns(page)
  // Another tab takes the place of the missions, so that they have to be shown anew.
  await page.getByRole('tab', { name: 'Configuration' }).click()
  const again = await openRuns(page)
  const cdp = await page.context().newCDPSession(page)
  const { x, y } = (await page.getByRole('tabpanel').boundingBox())!
  // A negative distance scrolls down. At 3,000 pixels a second the 2,000 pixels take about two
  // thirds of a second.
  const frames = await framesDuring(cdp, () =>
    cdp.send('Input.synthesizeScrollGesture', {
      x: x + 200,
      y: y + 300,
      yDistance: -2000,
      speed: 3000,
      gestureSourceType: 'mouse',
      preventFling: true,
    }),
  )
  // Frames a second become milliseconds a frame: 60 of them give 16.7, just under the bar of 17,
  // while 50 give 20.
  return [
    { what: 'the missions of an agent that had 2,000', value: first, unit: 'ms' },
    { what: 'the same when they are shown again', value: again, unit: 'ms', bar: 100 },
    { what: 'a frame while they scroll', value: 1000 / frames, unit: 'ms', bar: 17 },
  ]
}

export default {
  name: 'agent runs',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      await program.page.setViewportSize({ width: 1440, height: 900 })
      await program.goTo('/o/acme/w/default/ai-activity')
      const activity = await measureScroll(program.page, 'the activity of 2,000 runs')
      return [...activity, ...(await missionsOfAgent(program))]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
