import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { typeInto } from './typing.ts'

const TAB = '/super-admin?tab=communications'
const TIMES = 9

/** From the change of the address until the list of campaigns was painted. */
const openTab = (page: Page) =>
  page.evaluate(async (to) => {
    const start = performance.now()
    location.hash = to
    while (!document.querySelector('[aria-label="Campaigns"] .quillon-row'))
      await new Promise((done) => setTimeout(done))
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, TAB)

export default {
  name: 'communications',
  async run() {
    const program = await Program.start({ as: 'ada' })
    try {
      const { page } = program
      const times: number[] = []
      for (let time = 0; time <= TIMES; time++) {
        times.push(await openTab(page))
        await page.waitForTimeout(500)
        await program.goTo('/super-admin?tab=security')
        await page.waitForTimeout(300)
      }
      await program.goTo(`${TAB}&campaign=new`)
      const text = page.locator('main textarea').first()
      await text.evaluate((field: HTMLTextAreaElement) => {
        field.focus()
        document.execCommand('insertText', false, 'A line of a long campaign.\n'.repeat(3800))
        field.setSelectionRange(50_000, 50_000)
      })
      const letters = await typeInto(text, 'x'.repeat(20))
      return [
        { what: 'the campaigns, seen before', value: median(times.slice(1)), unit: 'ms', bar: 50, isPainted: true },
        { what: 'a letter in a campaign of 100 kB', value: median(letters), unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
