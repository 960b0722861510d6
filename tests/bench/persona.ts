import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { gzipSync } from 'node:zlib'
import { processorTime } from '../support/processes.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'

const MEASURE_MS = 5000
/** After a minute without anybody she is still. Soon afterwards the browser clears its memory, once. */
const ALONE_MS = 85_000

/** What loads for her, and not for the sign-in itself. */
function ownCode() {
  const assets = path.join(process.env['QUILLON_BUILD']!, 'renderer', 'assets')
  const codeOf = (name: string) => readFileSync(path.join(assets, name), 'utf8')
  const loadedBy = (page: string) => {
    const files = new Set(readdirSync(assets).filter((name) => name.startsWith(`${page}-`) && name.endsWith('.js')))
    for (const file of files)
      for (const [, name] of codeOf(file).matchAll(/(?:from|import)\s*"\.\/([^"]+\.js)"/g)) files.add(name!)
    return files
  }
  const there = loadedBy('AuthPages')
  const own = [...loadedBy('PellFairyScene')].filter((file) => !there.has(file))
  return own.reduce((sum, file) => sum + gzipSync(codeOf(file)).length / 1000, 0)
}

/** What Pell takes beside the sign-in form, all processes together. */
export default {
  name: 'persona',
  async run() {
    const program = await Program.start()
    try {
      const { page } = program
      const busy = async (act: () => Promise<unknown>) => {
        const before = [processorTime(program.pid!), performance.now()] as const
        await act()
        return ((processorTime(program.pid!) - before[0]) / (performance.now() - before[1])) * 100
      }
      const fly = async () => {
        for (const end = performance.now() + MEASURE_MS; performance.now() < end; await pause(500))
          await page
            .getByRole('textbox')
            .nth(Math.round(performance.now() / 500) % 2)
            .focus()
      }
      const rest = () => pause(MEASURE_MS)

      // The browser of the measurements reports reduced motion, so she isn't there yet.
      await page.emulateMedia({ reducedMotion: 'reduce' })
      // She leaves a caret that blinks behind her measurements: it is not hers, so it blinks here too.
      await page.getByRole('textbox').first().focus()
      await pause(ALONE_MS)
      const without = await busy(rest)
      await page.emulateMedia({ reducedMotion: 'no-preference' })
      await page.locator('.pell-scene canvas').waitFor()
      await pause(2000)
      const flying = await busy(fly)
      await pause(ALONE_MS)
      return [
        { what: 'her code, compressed', value: ownCode(), unit: 'kB', bar: 40 },
        { what: 'processor while she flies', value: flying, unit: '%' },
        { what: 'after a minute alone', value: await busy(rest), unit: '%', bar: without + 1 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
