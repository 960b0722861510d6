/*
 * Checks that missing names sort first and become dashes, while a zero stays a figure.
 */
import { expect, it } from 'vitest'
import { compareNames, phrase } from './names.ts'

it('what the cloud leaves out stands first in a list, and as a dash in a label', () => {
  expect(['Zoé', null, 'Ada'].toSorted(compareNames)).toEqual([null, 'Ada', 'Zoé'])
  expect(phrase(undefined, ': ', 0, ' / ', null)).toBe('—: 0 / —')
})
