/*
 * Measures the panel that shows the last test of a workflow with thousands of events: opening it,
 * opening it again, scrolling its rows, and taking in new events while the test goes on. For the
 * last part the finished run is turned back into a running one in the cloud's data, and the page
 * is reloaded to see it so. The cost of news is the page's work with events minus its work without
 * them.
 */
import { pipelineRuns, say } from '../../cloud/pipelines/pipeline-runs.ts'
import { defaultScopeOf } from '../../cloud/projects/projects.ts'
import { scopeViews } from '../../cloud/projects/scopes.ts'
import { PROJECTS, seedId } from '../../cloud/seed/plan.ts'
import { EventLog } from '../../cloud/server/event-log.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { framesDuring, workOf } from './rows.ts'

const NEWS = 40

export default {
  name: 'workflow-test',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      const { cloud } = program.cloud
      await page.setViewportSize({ width: 1440, height: 900 })
      const scopeId = defaultScopeOf(cloud, PROJECTS.relaunch.id)!.id
      const view = scopeViews(cloud).find((one) => one.scopeId === scopeId && one.type === 'pipeline')!
      // The view has to point at the workflow before the page opens it, as the address below names
      // only the view.
      scopeViews(cloud).change(view.id, { settings: { pipelineId: seedId(18, 11) } })
      await program.goTo(`/o/acme/w/default/projects/${PROJECTS.relaunch.id}?scope=${scopeId}&view=${view.id}`)
      const last = page.getByRole('button', { name: 'Show the last test' })
      const panel = page.getByRole('region', { name: 'How the run goes' })
      const open = async () => {
        // The button must be back before each opening, and the second of rest keeps earlier
        // loading out of the time.
        await last.waitFor()
        await page.waitForTimeout(1000)
        return last.evaluate(async (button) => {
          const start = performance.now()
          ;(button as HTMLElement).click()
          // Four rows are enough to count the panel as filled; the clock does not wait for the
          // whole log.
          while (document.querySelectorAll('[aria-label="Live"] .quillon-row').length < 4)
            await new Promise((done) => setTimeout(done))
          await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
          return performance.now() - start
        })
      }
      const first = await open()
      await panel.getByRole('button', { name: 'Close' }).click()
      const again = await open()
      const cdp = await page.context().newCDPSession(page)
      const rows = (await panel.locator('.quillon-rows').first().boundingBox())!
      const scrolling = await framesDuring(cdp, async () => {
        const end = performance.now() + 1000
        while (performance.now() < end) {
          // Turns the wheel over one fixed point inside the list, 60 pixels down about every 8 ms,
          // for one second.
          const at = { x: rows.x + 100, y: rows.y + 40 }
          await cdp.send('Input.dispatchMouseEvent', { type: 'mouseWheel', ...at, deltaX: 0, deltaY: 60 })
          await page.waitForTimeout(8)
        }
      })

      // The same test, as if it still went on.
      await panel.getByRole('button', { name: 'Close' }).click()
      const run = pipelineRuns(cloud).get(seedId(19, 200))!
      const log = new EventLog()
      // All events but the last are copied, so the log no longer holds the one it ended with. A
      // fresh log leaves the old one untouched.
      for (const { event, data } of run.log.events.slice(0, -1)) log.add(event, data)
      // Changes the run object itself, so the cloud serves it as running and the events said below
      // go into the new log.
      Object.assign(run, { status: 'test_running', completedAt: null, log })
      await page.reload()
      // A button to stop shows that the page takes the test for a running one; news sent earlier
      // could be missed or be part of the first load.
      await page.getByTestId('pipeline-test-stop').waitFor()
      await page.waitForTimeout(2000)
      await cdp.send('Performance.enable')
      const measure = async (isTold: boolean) => {
        const before = await workOf(cdp)
        for (let count = 0; count < NEWS; count++) {
          // The loop waits equally long with and without news, so the two rounds differ in the
          // events alone.
          if (isTold) say(run, 'agent_tool_call', { toolName: 'get_card_details', args: { count } }, 2)
          await page.waitForTimeout(50)
        }
        return (await workOf(cdp)) - before
      }
      const idle = await measure(false)
      // With 100 ms of work in the idle round and 420 in the other, the news cost 320 ms, which is
      // 8 ms for each of the 40 events.
      const news = (await measure(true)) - idle
      return [
        { what: 'a test that said 5,000 things', value: first, unit: 'ms', bar: 300 },
        { what: 'the same when it is shown again', value: again, unit: 'ms', bar: 50, isPainted: true },
        { what: 'a frame while its events are scrolled', value: 1000 / scrolling, unit: 'ms', bar: 17 },
        { what: 'one more event of 5,000', value: news / NEWS, unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
