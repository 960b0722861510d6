import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { measureScroll } from './rows.ts'
import { typeInto } from './typing.ts'

/** From the press on the row of another document than the open one until that is painted. */
const open = (page: Page, at: number) =>
  page.evaluate(async (index) => {
    const before = document.querySelector('article h2')!.textContent
    // Answers of the search still move the rows: the one at this place may be the open one by now.
    const others = [...document.querySelectorAll<HTMLElement>('main .quillon-row')].filter(
      (row) => !row.textContent.startsWith(before),
    )
    const start = performance.now()
    others[index]!.click()
    while (document.querySelector('article h2')?.textContent === before) {
      if (performance.now() - start > 10_000) throw new Error(`No other document came after "${before}".`)
      await new Promise((done) => setTimeout(done))
    }
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, at)

export default {
  name: 'knowledge',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await program.goTo('/o/acme/w/default/knowledge')
      await page.getByRole('article').waitFor()
      await page.waitForTimeout(2000)
      const letters = await typeInto(page.getByRole('searchbox'), 'measured document 1')
      const opened: number[] = []
      for (const at of [1, 2, 3, 4, 5]) opened.push(await open(page, at))
      return [
        { what: 'a letter of a search through 2,000 documents', value: median(letters), unit: 'ms', bar: 16 },
        { what: 'the slowest of them', value: Math.max(...letters), unit: 'ms' },
        { what: 'the next document', value: median(opened), unit: 'ms', bar: 100 },
        ...(await measureScroll(page, 'the list of documents')),
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
