/*
 * Measures the settings page for tool access with a large set of tools: one decision, a decision
 * about all of them, and typing in the search. Presses are timed inside the page until the next
 * frame is painted, while keys are sent from outside and timed by listeners in the page. The
 * search comes last, after both decisions have been timed on the list as it was opened.
 */
import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'

/** From a press until what it changed is painted. */
const press = (page: Page, selector: string) =>
  page
    .locator(selector)
    .first()
    .evaluate(async (button: HTMLElement) => {
      const start = performance.now()
      button.click()
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    })

/** The longest that a key holds the page up. */
async function type(page: Page, words: string) {
  const field = page.getByRole('searchbox', { name: 'Search the tools' })
  await field.focus()
  await page.evaluate(() => {
    // Kept on the window, because the listeners outlive this call and a later one reads the
    // result.
    const seen = Object.assign(window, { longestKey: 0 })
    let start = 0
    // In the capture phase on the window, the clock starts before handlers further down have done
    // their work.
    addEventListener('keydown', () => (start = performance.now()), { capture: true })
    addEventListener('input', () =>
      setTimeout(() => (seen.longestKey = Math.max(seen.longestKey, performance.now() - start))),
    )
  })
  await page.keyboard.type(words, { delay: 60 })
  return page.evaluate(() => (window as unknown as { longestKey: number }).longestKey)
}

/** Two thousand tools, decided about one by one and all at once. */
export default {
  name: 'tool access',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await program.goTo('/o/acme/w/default/settings/tool-access')
      await page.getByRole('tab', { name: 'Every tool' }).click()
      await page.getByRole('list', { name: 'Tool by tool' }).waitFor()
      await page.waitForTimeout(1000)
      const row = '[id="tool-access-list_cards"] button'
      // This press is not timed. It puts the tool on "Off", so that "Allow" is a real change
      // afterwards.
      await press(page, `${row}:text-is("Off")`)
      await page.waitForTimeout(500)
      const decision = await press(page, `${row}:text-is("Allow")`)
      await page.waitForTimeout(500)
      const bulk = await press(page, '[aria-label="Decide about all of these"] button:text-is("Ask")')
      return [
        { what: 'decide about one of 2,000 tools', value: decision, unit: 'ms', bar: 50, isPainted: true },
        { what: 'decide about all of them', value: bulk, unit: 'ms', bar: 100 },
        { what: 'a key in their search', value: await type(page, 'measured tool'), unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
