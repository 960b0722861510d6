/*
 * Times how long the list of workflows takes to appear, at first and on five later visits, and
 * then how it scrolls. The page changes its own address and waits for the first row, so that the
 * clock runs inside the page. The scrolling is measured last, on the list that the final visit
 * left open.
 */
import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { measureScroll } from './rows.ts'

const HOME = '/o/acme/w/default'

/** From the way to the page until its first workflows have been painted. */
const openList = (page: Page) =>
  page.evaluate(async (hash) => {
    const start = performance.now()
    location.hash = hash
    // One row is enough, so this is the time to the first content and not to the whole list.
    while (!document.querySelector('[aria-label="Workflows"] .quillon-row'))
      await new Promise((done) => setTimeout(done))
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, `${HOME}/pipelines`)

export default {
  name: 'workflows',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      // What the workspace still loads at its start is measured elsewhere.
      await page.waitForTimeout(3000)
      const first = await openList(page)
      const again: number[] = []
      for (let time = 0; time < 5; time++) {
        await page.waitForTimeout(1000)
        // Goes to another page and rests there, so the list has to be shown again and no row from
        // before ends the next wait early.
        await program.goTo(`${HOME}/team`)
        await page.waitForTimeout(1000)
        again.push(await openList(page))
      }
      return [
        { what: '300 workflows', value: first, unit: 'ms', bar: 1000 },
        { what: 'the same when they were seen before', value: median(again), unit: 'ms', bar: 50, isPainted: true },
        ...(await measureScroll(page, 'the list of workflows')),
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
