import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { typeInto } from './typing.ts'

const TIMES = 7

/** From a press until what it opens has been painted: the median of several. */
async function opening(page: Page, control: string, button: number, opened: string) {
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    times.push(
      await page.evaluate(
        async ([selector, at, target]) => {
          const trigger = document.querySelectorAll<HTMLElement>(selector)[at]!
          trigger.scrollIntoView({ block: 'center' })
          await new Promise((done) => setTimeout(done, 200))
          const start = performance.now()
          trigger.click()
          while (!document.querySelector(target)) await new Promise(requestAnimationFrame)
          // The frame after this one starts when the opened control is on the screen.
          await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
          return performance.now() - start
        },
        [
          `[data-control=${control}] button[aria-haspopup], [data-control=${control}] .btn-secondary-glass`,
          button,
          opened,
        ] as const,
      ),
    )
    await page.keyboard.press('Escape')
    await page.locator(opened).first().waitFor({ state: 'detached' })
  }
  return median(times)
}

/** What one letter costs in a growing field that holds a long text. */
async function typing(page: Page) {
  const growing = page.locator('[data-control=Textarea] textarea').nth(1)
  await growing.evaluate((field: HTMLTextAreaElement) => {
    field.focus()
    // In one piece, as a paste comes.
    const { set } = Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')!
    set!.call(field, 'A line of a long text.\n'.repeat(50_000 / 23))
    field.dispatchEvent(new Event('input', { bubbles: true }))
  })
  return median(await typeInto(growing, 'x'.repeat(20)))
}

/** How quickly the controls answer, on the gallery's page, which is as busy as a page gets. */
export default {
  name: 'controls',
  async run() {
    const program = await Program.start()
    try {
      const { page } = program
      await page.evaluate(() => (location.hash = '#/gallery'))
      await page.reload()
      await page.locator('[data-control=Button]').waitFor()
      return [
        {
          what: 'open a select of 500 options',
          value: await opening(page, 'SelectField', 2, '.quillon-select-dropdown [role=option]'),
          unit: 'ms',
          bar: 100,
        },
        {
          what: 'open the assignees of 1,000 members',
          value: await opening(page, 'AssigneePicker', 1, '.quillon-dropdown [role=option]'),
          unit: 'ms',
          bar: 100,
        },
        {
          what: 'open a dialog over a busy page',
          value: await opening(page, 'Modal', 1, '[role=dialog]'),
          unit: 'ms',
          bar: 100,
        },
        { what: 'type a letter into 50 kB of text', value: await typing(page), unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
