import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'

const START = /The window is up, (\d+) ms/

/** From the start of the process to a page that a person can use. */
async function start(program: Program, isUsable: () => Promise<unknown>) {
  program.output = ''
  const before = performance.now()
  await program.open()
  await isUsable()
  return { total: performance.now() - before, window: Number(START.exec(program.output)?.[1]) }
}

export default {
  name: 'start',
  async run() {
    const program = await Program.start()
    try {
      const { page } = program
      console.log(await page.title())
      await program.quit()
      const { window } = await start(program, () => program.page.locator('input').first().waitFor())
      return [{ what: 'window with the sign-in page', value: window, unit: 'ms', bar: 1000 }]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
