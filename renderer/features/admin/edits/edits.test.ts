/*
 * Checks the pure functions behind unsaved changes against one stored record and one edit of its
 * text. The tests share both, which works because `withEdit`, `meetLatest` and `afterSaving`
 * answer with new objects and leave their input alone.
 */
import { expect, it } from 'vitest'
import { afterSaving, changesOf, meetLatest, withEdit, type Edits } from './edits.ts'

interface Record {
  isOn: boolean
  text: string
  words: string[]
}
const record: Record = { isOn: true, text: 'old', words: ['a'] }
/**
 * Holds `{ text: { value: 'mine', base: 'old' } }`: the base is what the record said when the
 * typing began.
 */
const typed = withEdit<Record, 'text'>({}, record, 'text', 'mine')

it('sends what was changed, and nothing that was typed back', () => {
  expect(changesOf(typed)).toEqual({ text: 'mine' })
  expect(withEdit(typed, record, 'text', 'old')).toEqual({})
  expect(withEdit<Record, 'words'>({}, record, 'words', ['a'])).toEqual({})
})

it('notices only what a colleague has changed of the same fields, and asks once', () => {
  // They have stopped it; this one saves a text.
  expect(meetLatest(typed, { ...record, isOn: false }).overtaken).toEqual([])
  // The base 'old' differs from 'theirs', so the field is overtaken. The edits that come back have
  // 'theirs' as their base, which is why the second meeting reports nothing.
  const met = meetLatest(typed, { ...record, text: 'theirs' })
  expect(met.overtaken).toEqual(['text'])
  expect(meetLatest(met.edits, { ...record, text: 'theirs' }).overtaken).toEqual([])
  // The same words, or a save whose answer got lost.
  expect(meetLatest(typed, { ...record, text: 'mine' })).toEqual({ overtaken: [], edits: {} })
})

it('keeps what was typed while a save was on its way', () => {
  const sent = { text: 'mine' }
  const saved = { ...record, text: 'mine' }
  const more: Edits<Record> = withEdit(typed, record, 'text', 'mine and more')
  expect(afterSaving(typed, sent, saved)).toEqual({})
  expect(afterSaving(more, sent, saved)).toEqual({ text: { value: 'mine and more', base: 'mine' } })
  // The cloud may clean what it stores.
  expect(afterSaving(typed, sent, { ...record, text: 'Mine' })).toEqual({})
})
