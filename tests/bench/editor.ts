import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'

const LETTERS = 'une phrase au clavier'

/** From a key until the letter is on the screen: the median of a phrase, typed in the middle of the text. */
async function typing(page: Page) {
  const line = page.locator('.ProseMirror > p').nth(9)
  await line.scrollIntoViewIfNeeded()
  await line.click()
  await page.evaluate(`{
    window.waits = []
    document.addEventListener('keydown', () => {
      const start = performance.now()
      requestAnimationFrame(() => setTimeout(() => waits.push(performance.now() - start)))
    }, true)
  }`)
  await page.keyboard.type(LETTERS, { delay: 60 })
  await page.waitForTimeout(300)
  const waits = await page.evaluate<number[]>('waits')
  return waits.toSorted((a, b) => a - b)[LETTERS.length >> 1]!
}

async function open(program: Program, query: string, shown: string) {
  const { page } = program
  await program.goTo(`/gallery/text?${query}`)
  const start = performance.now()
  await page.reload()
  await page.locator(shown).first().waitFor()
  return performance.now() - start
}

/** Long texts: how the editor keeps up with somebody who types, and how soon a report can be read. */
export default {
  name: 'editor',
  async run() {
    const program = await Program.start()
    try {
      const found: Measurement[] = []
      for (const kb of [10, 100, 290]) {
        const opened = await open(program, `kb=${kb}`, '.ProseMirror > p')
        found.push(
          { what: `reload the window with ${kb} kB in an editor`, value: opened, unit: 'ms' },
          {
            what: `see a letter typed into ${kb} kB`,
            value: await typing(program.page),
            unit: 'ms',
            // The wait for the frame itself is up to one more.
            ...(kb <= 100 && { bar: 32 }),
          },
        )
      }
      const report = await open(program, 'kb=1000&as=report', '.quillon-markdown h2')
      return [...found, { what: 'reload the window with a report of 1 MB', value: report, unit: 'ms', bar: 3000 }]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
