import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'

/** From a press until the page shows some words, drawn. */
const pressUntil = (page: Page, selector: string, words: string) =>
  page.evaluate(
    async ([target, seen]) => {
      const start = performance.now()
      document.querySelector<HTMLElement>(target!)!.click()
      while (!document.body.textContent.includes(seen!)) await new Promise((done) => setTimeout(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [selector, words],
  )

export default {
  name: 'error issues',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    const { page } = program
    const close = async () => {
      await page.keyboard.press('Escape')
      await page.getByRole('dialog').waitFor({ state: 'detached' })
    }
    try {
      await program.goTo('/super-admin?tab=errors')
      // The one that was met last has reached thousands of people.
      const rows = page.locator('main').getByRole('row')
      await rows.nth(1).click()
      await page.getByRole('dialog').getByRole('textbox').waitFor()
      await close()
      const open = () => pressUntil(page, 'main [role=row]', 'A resolved error reopens')
      const first = await open()
      await close()
      const again = await open()
      return [
        { what: 'an error that reached 5,000 people', value: first, unit: 'ms', bar: 100 },
        { what: 'the same opened again', value: again, unit: 'ms', bar: 50, isPainted: true },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
