/*
 * Checks the rules for slugs: which are refused and why, how a name becomes one, and which place a
 * slug finds.
 */
import { expect, it } from 'vitest'
import { findBySlug, slugify, slugifyCapped, slugifyInput, validateSlug } from './slug.ts'

it.each([
  ['a', 'tooShort'],
  ['a'.repeat(61), 'tooLong'],
  ['a--b', 'invalid'],
  ['a-', 'invalid'],
  ['équipe', 'invalid'],
  ['team-2', null],
])('%s is %s', (slug, error) => expect(validateSlug(slug)).toBe(error))

it('makes an address of a name', () => {
  expect([slugifyInput(' Équipe Été !'), slugify(' Équipe Été !')]).toEqual(['equipe-ete-', 'equipe-ete'])
  // The whole slug has 61 characters. Cut at 60 it ends in a hyphen, which goes too, leaving 59.
  expect(slugifyCapped(`${'a'.repeat(59)} b`)).toBe('a'.repeat(59))
})

it('finds a place by its present slug before a former one', () => {
  const places = [{ slug: 'new', previousSlugs: ['old', 'other'] }, { slug: 'other' }]
  expect(['other', 'old', undefined].map((slug) => findBySlug(places, slug)?.slug)).toEqual(['other', 'new', undefined])
})
