import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import {
  changeLanguage,
  i18n,
  loadFallbackTexts,
  loadTexts,
  text,
  textFor,
  useText,
  type Language,
} from '../core/i18n.ts'
import { RichText } from '../ui/RichText.tsx'

const speak = (language: Language) => act(() => changeLanguage(language))
afterEach(() => speak('en'))

it.each<[Language, string[]]>([
  ['en', ['0 hours ago', '1 hour ago', '2 hours ago', '1,000,000 hours ago']],
  ['fr', ['il y a 0 heure', 'il y a 1 heure', 'il y a 2 heures', 'il y a 1\u202f000\u202f000 heures']],
])('counts in %s from none to a million', async (language, said) => {
  await speak(language)
  expect([0, 1, 2, 1_000_000].map((count) => text('common.timeAgo.hoursAgo', { count }))).toEqual(said)
})

it('breaks no French line before a question mark or inside quotation marks', async () => {
  await speak('fr')
  expect(text('sortable.picked', { name: 'a b' })).toBe('«\u00a0a b\u00a0» saisi.')
  expect(text('supportAccess.banner.title')).toBe('Accès d’assistance')
})

it('says in English what French lacks, and gives an unknown key back unchanged', async () => {
  i18n.addResource('en', 'translation', 'a.key', 'Only <b> in {{where}}')
  await loadFallbackTexts()
  await speak('fr')
  expect(textFor('a.key', 'absent', { where: '<i>' })).toBe('Only <b> in <i>')
  expect(text('status.in_progress:x.y' as never)).toBe('status.in_progress:x.y')
  expect(textFor('status.none', 'the raw status')).toBe('the raw status')
})

await loadTexts('sign-in')

it('sets words in bold, and shows markup in a name as it was written', () => {
  const { container } = render(<RichText text="invite.acceptedMessage" values={{ name: '</strong><i>R&D' }} />)
  expect(container.textContent).toContain('</strong><i>R&D')
  expect(container.querySelector('strong')!.textContent).toBe('</strong><i>R&D')
})

it('redraws what is on the screen when the language changes', async () => {
  const Word = () => <p>{useText()('common.cancel')}</p>
  render(<Word />)
  await speak('fr')
  expect(screen.getByText('Annuler')).toBeTruthy()
})
