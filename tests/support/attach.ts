import { setTimeout } from 'node:timers/promises'
import { chromium, type Page } from 'playwright-core'
import { SEED_PASSWORD, type PEOPLE } from '../../cloud/seed/ids.ts'
import type { Language } from './program.ts'

const STILL_MS = 400
/** Several of these programs may share a computer. */
const PATIENCE_MS = 60_000
const LOADING = '[role=progressbar]:not([aria-valuenow]), [role=status][aria-label], [aria-busy=true]'

/** Asks a page that may load anew at any moment, since its sources change. */
async function ask<Answer>(question: () => Promise<Answer>): Promise<Answer> {
  for (;;) {
    try {
      return await question()
    } catch (error) {
      if (!(error as Error).message.includes('context was destroyed')) throw error
    }
  }
}

/** Waits until the page loads no more and has shown the same for a moment. */
async function settle(page: Page) {
  await page.locator('main').first().waitFor()
  const end = Date.now() + PATIENCE_MS
  for (let before = ''; Date.now() < end;) {
    const now = await ask(() =>
      page.evaluate((loading) => (document.querySelector(loading) ? '' : document.body.innerHTML), LOADING),
    )
    if (now && now === before) return
    before = now
    await setTimeout(STILL_MS)
  }
}

/** The page of a running program, by its DevTools port, with somebody of the seed signed in. */
export async function attach(port: number | string, as: keyof typeof PEOPLE = 'ada') {
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`)
  const page = browser.contexts()[0]!.pages()[0]!
  page.setDefaultTimeout(PATIENCE_MS)
  const credentials = { email: `${as}@acme.test`, password: SEED_PASSWORD }
  const isNew = await ask(() =>
    page.evaluate(async (wanted) => {
      const { session } = window.quillon!
      if ((await session.get()).user?.email === wanted.email) return false
      await session.login(wanted)
      return true
    }, credentials),
  )
  if (isNew) await page.reload()
  const open = async (address: string) => {
    await ask(() => page.evaluate((path) => void (location.hash = path), address))
    await settle(page)
  }
  /** The page asks for its language when it loads. */
  const speak = async (language: Language) => {
    await ask(() => page.evaluate((wanted) => window.quillon!.session.setLanguage({ language: wanted }), language))
    await page.reload()
  }
  return { page, open, speak, close: () => browser.close() }
}
