import { chromium, type Page } from 'playwright-core'

/** The page in an ordinary browser, as somebody without the program sees it. */
export async function openInBrowser(url: string, language: 'en' | 'fr' = 'en', args: string[] = []) {
  const executablePath = process.env['QUILLON_BROWSER'] ?? '/usr/bin/chromium'
  const browser = await chromium.launch({ executablePath, args })
  const page: Page = await browser.newPage({ locale: language, viewport: { width: 1180, height: 760 } })
  page.setDefaultTimeout(30_000)
  await page.goto(url)
  return { page, close: () => browser.close() }
}
