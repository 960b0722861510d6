/*
 * Times how fast two heavy views of a large seeded project come back after a first visit, how much
 * the page works while a run is polled, and what typing a title costs. Each opening leaves its
 * view on the screen, and the next step relies on that: the polling is sampled on the
 * orchestration view, and the title is typed on the roadmap. A second sample, on the activity
 * view, is the base that gets taken off the first.
 */
import type { Page } from 'playwright-core'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { workOf } from './rows.ts'

const projectAt = (id: string, view: string) => `/o/acme/w/default/projects/${id}?view=${view}`
const POLLED_MS = 10_500
const SETTLED_MS = 2000

/** From the step to the view until what it is about is painted. */
const open = (page: Page, address: string, selector: string) =>
  page.evaluate(
    async ([next, wanted]) => {
      const start = performance.now()
      location.hash = next
      // The timeout hands the thread back to the page between two looks. Without it this loop
      // would block the very code that has to draw the element.
      while (!document.querySelector(wanted)) await new Promise((done) => setTimeout(done))
      // A frame callback runs before the browser paints and the timeout set in it normally after,
      // so the time includes the frame that shows the element.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [address, selector] as const,
  )

/** What the page works in the time in which a run is asked for twice. */
async function work(page: Page) {
  const cdp = await page.context().newCDPSession(page)
  const before = await workOf(cdp)
  await page.waitForTimeout(POLLED_MS)
  // workOf returns a running total, so only the difference belongs to this wait.
  return (await workOf(cdp)) - before
}

/** What a letter of a deliverable's title costs. */
const typeTitle = (page: Page) =>
  page
    .locator('ol')
    .first()
    .evaluate(async () => {
      const times: number[] = []
      for (const letter of 'Lanterns') {
        const start = performance.now()
        // The letter goes to whatever has the focus, not to the list that the locator found, so a
        // title must be open for editing before this is called.
        document.execCommand('insertText', false, letter)
        await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
        times.push(performance.now() - start)
        await new Promise((done) => setTimeout(done, 100))
      }
      // Eight letters give eight times, and 8 >> 1 is 4: the fifth smallest, the upper of the two
      // middle ones.
      return times.toSorted((a, b) => a - b)[times.length >> 1]!
    })

export default {
  name: 'orchestration and roadmap',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      /** A second time, from another part of the same project. */
      const openAgain = async (projectId: string, view: string, selector: string) => {
        await open(page, projectAt(projectId, view), selector)
        await page.waitForTimeout(SETTLED_MS)
        await program.goTo(projectAt(projectId, 'activity'))
        // An element left from the first visit would satisfy the next opening at once, and its
        // time would be close to nothing.
        await page.locator(selector).first().waitFor({ state: 'detached' })
        await page.waitForTimeout(SETTLED_MS)
        return open(page, projectAt(projectId, view), selector)
      }
      const run = await openAgain(LARGE_PROJECT.id, 'orchestration', '[data-orchestration-card]')
      const polled = await work(page)
      await program.goTo(projectAt(LARGE_PROJECT.id, 'activity'))
      await page.waitForTimeout(SETTLED_MS)
      const idle = await work(page)
      const roadmap = await openAgain(PLACES[0].customers.id, 'roadmap', 'ol h3')
      await page.getByRole('button', { name: 'Edit', exact: true }).click()
      await page.getByRole('button', { name: 'Deliverable 1 of step 1', exact: true }).click()
      // Noise can make the idle sample the larger one: 40 ms polled against 55 ms idle would give
      // -15, which is reported as 0.
      return [
        { what: 'a run of 1,000 cards, opened again', value: run, unit: 'ms', bar: 50, isPainted: true },
        { what: 'two polls that bring nothing new', value: Math.max(0, polled - idle), unit: 'ms', bar: 100 },
        { what: 'a roadmap of 1,000 deliverables, opened again', value: roadmap, unit: 'ms', bar: 50, isPainted: true },
        { what: 'a letter in one of their titles', value: await typeTitle(page), unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
