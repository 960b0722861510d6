import { describe, expect, it } from 'vitest'
import { changeLanguage, firstLanguage, text } from './i18n.ts'

const page = (search: string, ...languages: string[]) =>
  ({ location: { search }, navigator: { languages, language: languages[0] } }) as unknown as Window

describe('the first language', () => {
  it.each([
    ['?lang=en', ['fr-FR'], 'en'],
    ['?lang=de', ['fr-FR'], 'fr'],
    ['', ['FR-CA'], 'fr'],
    ['', ['de-DE', 'fr'], 'en'],
    ['', [], 'en'],
  ])('%s with %j is %s', (search, languages, expected) => {
    expect(firstLanguage(page(search, ...languages))).toBe(expected)
  })
})

it('follows a change of language, on the document too, and answers a missing key with the key', async () => {
  await changeLanguage('fr')
  expect(document.documentElement.lang).toBe('fr')
  expect(text('common.retry')).toBe('Réessayer')
  expect(text('no:such.key' as never)).toBe('no:such.key')
  await changeLanguage('en')
  expect(text('common.retry')).toBe('Try again')
})
