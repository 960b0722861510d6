import { act, renderHook } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { changeLanguage, firstLanguage, text, textFor, useText } from './i18n.ts'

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

it('follows a change of language, on the document too, and shows only the word of a state that no table has', async () => {
  await changeLanguage('fr')
  expect(document.documentElement.lang).toBe('fr')
  expect(text('common.retry')).toBe('Réessayer')
  expect(text('no:such.key' as never)).toBe('no:such.key')
  expect(text('cockpit.status.quite_new' as never)).toBe('quite new')
  expect(text('cockpit.status.À moitié seul' as never)).toBe('À moitié seul')
  expect(textFor('cockpit.status.quite_new', 'Neu')).toBe('Neu')
  await changeLanguage('en')
  expect(text('common.retry')).toBe('Try again')
})

it('writes numbers in sentences as the language does', async () => {
  const said = () => text('common.timeAgo.daysAgo', { count: 1234.5 }).replace(/\s/g, ' ')
  expect(said()).toContain('1,234.5 ')
  await changeLanguage('fr')
  expect(said()).toContain('1 234,5 ')
  await changeLanguage('en')
})

it('draws again what was drawn in another language', async () => {
  const { result } = renderHook(useText)
  const english = result.current
  await act(() => changeLanguage('fr'))
  expect(result.current).not.toBe(english)
  expect(result.current('common.retry')).toBe('Réessayer')
  await act(() => changeLanguage('en'))
})
