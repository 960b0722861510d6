/*
 * Times the opening of a workflow run with many steps, at first and when it was seen before, and
 * then how smoothly its graph can be dragged. A completed run of the seed is made long in the
 * cloud's own data before the page opens it. A second run serves to leave the long one between two
 * measurements. The drag comes last and needs the long run still on the screen.
 */
import type { Page } from 'playwright-core'
import { pipelineRuns } from '../../cloud/pipelines/pipeline-runs.ts'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { framesDuring } from './rows.ts'
import { drag } from './workflow.ts'

const STEPS = 50
const TIMES = 7

/** From the way to the run until its steps and what they did can be seen. */
const openRun = (page: Page, address: string, steps: number) =>
  page.evaluate(
    async ([hash, count]) => {
      const start = performance.now()
      location.hash = hash
      // Both halves have to be there: for 50 steps exactly 52 nodes in the graph, and at least
      // four rows in the panel. The timer between two looks gives the page room to work.
      while (
        document.querySelectorAll('.react-flow__node').length !== count + 2 ||
        document.querySelectorAll('[role=tabpanel] .quillon-row').length < 4
      )
        await new Promise((done) => setTimeout(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [address, steps] as const,
  )

export default {
  name: 'workflow-run',
  async run() {
    const program = await Program.start({ as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      // The first two runs that fit are taken, so the seed must hold at least two. The first is
      // changed in place, and the other stays as it is.
      const [long, short] = pipelineRuns(program.cloud.cloud).filter(
        ({ workspaceId, status, isTestRun }) => workspaceId === WORKSPACE && status === 'completed' && !isTestRun,
      )
      // Five steps to a row: the step at 7 stands at x = 300 + 2 * 260 = 820 and y = 50 + 150 =
      // 200. Each leads to the next, and the last one has -1.
      long!.steps = Array.from({ length: STEPS }, (_, at) => ({
        type: 'agent_execution',
        label: `Step ${at + 1}`,
        objective: 'Do what the card asks for.',
        position: { x: 300 + (at % 5) * 260, y: 50 + Math.floor(at / 5) * 150 },
        nextSteps: [at + 1 < STEPS ? at + 1 : -1],
      }))
      const open = async ({ id, steps }: typeof long & object) => {
        const time = await openRun(page, `/o/acme/w/default/pipelines/${id}`, steps.length)
        // The time has been taken already; this pause keeps what the run still loads out of the
        // next measurement.
        await page.waitForTimeout(1000)
        return time
      }
      // What the workspace still loads at its start is measured elsewhere. Runs are opened from the workflows.
      await program.goTo('/o/acme/w/default/pipelines')
      await page.waitForTimeout(3000)
      const first = await open(long!)
      const again: number[] = []
      for (let time = 0; time < TIMES; time++) {
        // Leaves the long run, so that the next opening has to show it again. Its own time is
        // dropped.
        await open(short!)
        again.push(await open(long!))
      }
      const cdp = await page.context().newCDPSession(page)
      const graph = (await page.locator('.react-flow').boundingBox())!
      // Pressed 20 pixels inside the upper left corner, to move the graph. Sixty frames a second
      // give 1000 / 60 = 16.7 ms, just under the bar of 17.
      const frames = await framesDuring(cdp, () => drag(cdp, 'left', graph.x + 20, graph.y + 20))
      return [
        { what: `a run of ${STEPS} steps`, value: first, unit: 'ms', bar: 300 },
        { what: 'the same when it was seen before', value: median(again), unit: 'ms', bar: 50, isPainted: true },
        { what: 'a frame while its graph is dragged', value: 1000 / frames, unit: 'ms', bar: 17 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
