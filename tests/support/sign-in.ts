import type { Page } from 'playwright-core'
import { SEED_PASSWORD, type PEOPLE } from '../../cloud/seed/ids.ts'
import type { Language } from './program.ts'
import { textIn } from './texts.ts'

/** Signs in by the form, as in a browser, where the program's own way is missing. */
export async function signInByForm(page: Page, language: Language = 'en', as: keyof typeof PEOPLE = 'ada') {
  await page.getByLabel(textIn(language, 'auth.login.email')).fill(`${as}@acme.test`)
  await page.getByLabel(textIn(language, 'auth.login.password')).fill(SEED_PASSWORD)
  await page.getByRole('button', { name: textIn(language, 'auth.login.submit'), exact: true }).click()
  await page.getByText('Studio', { exact: true }).waitFor()
}
