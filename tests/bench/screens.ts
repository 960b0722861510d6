/*
 * Times how long the page takes, from a click on a link, to show another screen, and then how long
 * one typed letter keeps that screen busy. The run signs in, goes back and forth between two
 * screens and keeps the times of one direction. It ends on the measured screen, because the typing
 * needs its text field.
 */
import type { Page } from 'playwright-core'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { typeInto } from './typing.ts'

const HOME = '#/o/acme/w/default'
const TIMES = 15

/** From the press on a link of the frame until its screen has been painted. */
const open = (page: Page, screen: string) =>
  page
    .locator(`a[href="${HOME}/${screen}"]`)
    .first()
    .evaluate(async (link: HTMLElement) => {
      link.focus()
      const start = performance.now()
      link.click()
      await new Promise<void>((done) => {
        // The first change anywhere below main ends the wait, and later ones are no longer
        // watched.
        const changes = new MutationObserver(() => {
          changes.disconnect()
          done()
        })
        changes.observe(document.querySelector('main')!, { childList: true, subtree: true })
      })
      // A frame callback runs before the browser renders, and a timer set inside it fires
      // afterwards, so the time covers layout and paint too.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    })

export default {
  name: 'screens',
  async run() {
    const program = await Program.start()
    try {
      const { page } = program
      await page.getByLabel('E-mail').fill('ada@acme.test')
      await page.getByLabel('Password').fill(SEED_PASSWORD)
      await page.keyboard.press('Enter')
      await page.getByText('Studio').first().waitFor()
      const times: number[] = []
      for (let time = 0; time < TIMES; time++) {
        times.push(await open(page, 'delegation'))
        await page.waitForTimeout(500)
        await open(page, 'team')
        await page.waitForTimeout(300)
      }
      await open(page, 'delegation')
      const letters = await typeInto(page.locator('main textarea'), 'x'.repeat(20))
      // The first two visits are left out as warm-up, so the median is taken of 13 of the 15
      // times.
      return [
        { what: 'the inbox, visited before', value: median(times.slice(2)), unit: 'ms', bar: 50, isPainted: true },
        { what: 'a letter of an answer', value: median(letters), unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
