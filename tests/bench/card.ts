import type { Page } from 'playwright-core'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'

const CARD = '[data-column] [data-drag]:not(button)'

/** From the press on a card until its panel is painted. */
const open = (page: Page, at: number) =>
  page
    .locator(CARD)
    .nth(at)
    .evaluate(async (card: HTMLElement) => {
      const start = performance.now()
      card.click()
      while (!document.querySelector('[role=dialog] [role=tabpanel] textarea'))
        // oxlint-disable-next-line no-await-in-loop -- it looks once a frame
        await new Promise((done) => requestAnimationFrame(done))
      await new Promise((done) => setTimeout(done))
      return performance.now() - start
    })

/** A card in a workspace with hundreds of projects, of which it needs its own alone. */
export default {
  name: 'card',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await program.goTo(`/o/acme/w/default/projects/${LARGE_PROJECT.id}`)
      await page.locator(CARD).first().waitFor()
      await page.waitForTimeout(2000)
      const first = await open(page, 0)
      await page.keyboard.press('Escape')
      await page.getByRole('dialog').waitFor({ state: 'detached' })
      return [
        { what: 'open the first card', value: first, unit: 'ms' },
        { what: 'open another card', value: await open(page, 1), unit: 'ms', bar: 100 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
