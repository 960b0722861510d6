/*
 * Times the return to two pages of a crowded workspace, counts the role selects that one of them
 * draws, and times the letters of a search on the other. Each timed opening is followed by a step
 * to the delegation page, so the next one is a real change of view. The later measurements open
 * their page again, because the loop ends on that other page.
 */
import type { Page } from 'playwright-core'
import { CROWD } from '../../cloud/seed/more-places.ts'
import { Program } from '../support/program.ts'
import { median, type Bench, type Measurement } from './bench.ts'
import { typeInto } from './typing.ts'

const CROWDED = `/o/acme/w/${CROWD.slug}`
const TIMES = 9

/** From the change of the address until somebody of the list stands on the page and was painted. */
const openAt = (page: Page, address: string, seen: string) =>
  page.evaluate(
    async ([to, words]) => {
      const start = performance.now()
      location.hash = to
      // While there is no main element the expression is undefined, which counts as not there yet,
      // so the loop also lasts through a moment in which the page has no content.
      while (!document.querySelector('main')?.textContent.includes(words)) await new Promise((done) => setTimeout(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [address, seen] as const,
  )

export default {
  name: 'people',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      // A fixed size keeps the count of drawn elements comparable between runs, as the height can
      // decide how much of a list is drawn.
      await page.setViewportSize({ width: 1440, height: 900 })
      await page.waitForTimeout(2000)
      const measurements: Measurement[] = []
      const pages = [
        ['the settings of a workspace', `${CROWDED}/settings#membres`, 'Person 1'],
        ['the team', `${CROWDED}/team`, 'Assistant 1'],
      ] as const
      for (const [what, address, seen] of pages) {
        const times: number[] = []
        // The condition includes TIMES, so there are ten passes, 0 to 9. The first is the visit
        // that fills whatever the page keeps and is cut off by slice(1), which leaves nine times
        // with the fifth smallest as their median.
        for (let time = 0; time <= TIMES; time++) {
          times.push(await openAt(page, address, seen))
          await page.waitForTimeout(600)
          await openAt(page, `${CROWDED}/delegation`, '')
          await page.waitForTimeout(400)
        }
        measurements.push({
          what: `${what} with ${CROWD.members} members, seen before`,
          value: median(times.slice(1)),
          unit: 'ms',
          bar: 50,
          isPainted: true,
        })
      }
      await openAt(page, `${CROWDED}/settings#membres`, 'Person 1')
      // This counts elements in the document, whether or not they are in view, so a list that
      // draws all its members shows up here.
      const drawn = await page.locator('main [aria-haspopup=listbox]').count()
      measurements.push({ what: 'role selects drawn for them', value: drawn, unit: '', bar: 60 })
      await openAt(page, `${CROWDED}/team`, 'Assistant 1')
      await page.waitForTimeout(1000)
      measurements.push({
        what: 'a letter of a search among them',
        value: median(await typeInto(page.locator('main input[role=searchbox]'), 'person 1234')),
        unit: 'ms',
        bar: 16,
      })
      return measurements
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
