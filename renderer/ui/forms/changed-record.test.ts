/*
 * Tests which fields `changedRecord` sends, above all where the form shows something other than
 * what is stored.
 */
import { expect, it } from 'vitest'
import { changedRecord } from './changed-record.ts'

it('sends what was changed, and the rest as it came, but for what is missing', () => {
  const stored = { name: 'Nib ', mode: 'of a newer cloud', color: null, limit: 3 }
  const untouched = { name: 'Nib', mode: 'standard', color: 'indigo', limit: 3, note: '' }
  expect(changedRecord({ ...untouched, note: 'New' }, untouched, stored)).toEqual({
    name: 'Nib ',
    mode: 'of a newer cloud',
    limit: 3,
    note: 'New',
  })
  expect(changedRecord({ ...untouched, color: 'red', limit: 0 }, untouched, stored)).toMatchObject({
    color: 'red',
    limit: 0,
  })
})

it('says that nothing is set where nothing is, but not for a record of which nothing could be read', () => {
  const change = (mode: string | null) => {
    const stored = { mode, limit: null }
    return changedRecord<typeof stored>({ mode: 'automatic', limit: null }, stored, stored)
  }
  // A stored `mode` proves that the record was read, so the null limit goes along; with both null
  // it is dropped.
  expect(change('off')).toEqual({ mode: 'automatic', limit: null })
  expect(change(null)).toEqual({ mode: 'automatic' })
})
