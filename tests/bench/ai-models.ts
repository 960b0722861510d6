/*
 * Measures the catalog of AI models on the large scenario: opening it again, scrolling it and
 * searching in it. Each opening is a change of the hash, timed within the page, and another tab is
 * visited in between.
 */
import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { measureScroll } from './rows.ts'
import { typeInto } from './typing.ts'

const TIMES = 7

/** From the change of the address until a model of the catalog stands on the page and was painted. */
const openCatalog = (page: Page) =>
  page.evaluate(async () => {
    const start = performance.now()
    location.hash = '/super-admin?tab=ai-models'
    while (!document.querySelector('main .quillon-row')) await new Promise((done) => setTimeout(done))
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  })

export default {
  name: 'ai-models',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      const times: number[] = []
      // Of the eight rounds the first only warms up; the median is taken of the other seven.
      for (let time = 0; time <= TIMES; time++) {
        times.push(await openCatalog(page))
        await page.waitForTimeout(500)
        // The catalog has to be left each time, or its rows would still stand there and the next
        // wait would end at once.
        await program.goTo('/super-admin?tab=pell')
        await page.waitForTimeout(500)
      }
      // The last round ended on the other tab, and both the scroll and the search need the
      // catalog.
      await openCatalog(page)
      const scroll = await measureScroll(page, 'the catalog of 2,000 AI models')
      return [
        {
          what: 'open 2,000 AI models, seen before',
          value: median(times.slice(1)),
          unit: 'ms',
          bar: 50,
          isPainted: true,
        },
        {
          what: 'a letter of a search among them',
          value: median(await typeInto(page.locator('main input[role=searchbox]'), 'model 12')),
          unit: 'ms',
          bar: 16,
        },
        ...scroll,
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
