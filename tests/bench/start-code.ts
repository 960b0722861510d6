import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'

/** By then the first screen stands, and nothing has been loaded ahead for the next one. */
const SETTLE_MS = 300

/** The code that the page has loaded by now: only the browser knows which files a screen really needs. */
async function loadedCode(page: Page, screen: string, barInKB: number, mostFiles: number): Promise<Measurement[]> {
  await page.waitForTimeout(SETTLE_MS)
  const tools = await page.context().newCDPSession(page)
  const files = new Set<string>()
  tools.on('Debugger.scriptParsed', ({ url }) => {
    if (url.startsWith('file:') && url.includes('/assets/')) files.add(fileURLToPath(url))
  })
  await tools.send('Debugger.enable')
  await tools.detach()
  const size = [...files].reduce((sum, file) => sum + gzipSync(readFileSync(file)).length, 0)
  return [
    { what: `${screen}, compressed`, value: size / 1000, unit: 'kB', bar: barInKB },
    { what: `${screen}, in so many files`, value: files.size, unit: '', bar: mostFiles },
  ]
}

export default {
  name: 'start code',
  async run() {
    const program = await Program.start()
    const { page } = program
    try {
      await page.getByLabel('E-mail').waitFor()
      const signIn = await loadedCode(page, 'sign-in', 400, 20)
      await program.signIn('ada')
      // What the sign-in has loaded is gone with it.
      await page.reload()
      await page.locator('[data-widget-type]').first().waitFor()
      return [...signIn, ...(await loadedCode(page, 'a workspace’s first screen', 550, 60))]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
