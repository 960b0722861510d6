/*
 * Checks a merge of three sides: what the form holds, what it began as or has sent since, and the
 * newest record. Each case passes plain objects and expects either the merged record or an
 * `OvertakenError`, so no form or cloud is needed. The last cases check on texts alone which words
 * count as newly written.
 */
import { expect, it } from 'vitest'
import { OvertakenError, ownWords } from './overtaken.ts'
import { mergeRecord } from './shared-record.ts'

it('lays what was changed here over the newest record, and asks about a field that two have changed', () => {
  const before = { name: 'Nib', note: '', color: 'red' }
  const merged = mergeRecord({ ...before, note: 'Mine' }, [before], { ...before, name: 'Quill' })
  expect(merged).toEqual({ name: 'Quill', note: 'Mine', color: 'red' })

  const theirs = { name: 'Quill', note: 'Theirs', color: 'blue' }
  const mine = { ...before, note: 'Mine again' }
  // Only `note` is contested: it went from '' to two different texts. `name` and `color` changed
  // on one side alone and wouldn't throw.
  expect(() => mergeRecord(mine, [before], theirs)).toThrow(OvertakenError)
  expect(mergeRecord(mine, [before], theirs, true)).toEqual({ ...theirs, note: 'Mine again' })
})

it('keeps what was written elsewhere while the form waited', () => {
  const seen = { name: 'Quill', mode: 'cloud', model: '', rules: ['Ask first.'] }
  const form = { ...seen, mode: 'local', model: 'small' }
  const newest = { ...seen, name: 'Nib', rules: ['Ask first.', 'Be brief.'] }
  expect(mergeRecord(form, [seen], newest)).toEqual({ ...form, name: 'Nib', rules: newest.rules })
})

it('takes the blank behind which somebody paused, and the cloud dropped, for nobody else', () => {
  const base = { name: 'Quill ', rules: ['Ask '] }
  const form = { name: 'Quill B', rules: ['Ask first.'] }
  // Both sides are compared trimmed, so 'Quill ' equals 'Quill' and the record counts as
  // unchanged.
  expect(mergeRecord(form, [base], { name: 'Quill', rules: ['Ask'] })).toEqual(form)
})

it.each([
  ['both add one', ['a', 'mine'], ['a', 'theirs'], ['a', 'mine', 'theirs']],
  ['they delete what I left alone', ['a', 'b', 'mine'], ['b'], ['b', 'mine']],
  ['I delete and rewrite', ['b!'], ['a', 'b'], ['b!']],
])('keeps what two people make of the same list: %s', (_name, mine, theirs, wanted) =>
  expect(mergeRecord({ rules: mine }, [{ rules: ['a', 'b'] }], { rules: theirs }).rules).toEqual(wanted),
)

it('asks about a list whose entries need each other', () => {
  const merge = (theirs: string[]) =>
    mergeRecord({ rights: ['read'] }, [{ rights: ['read', 'write'] }], { rights: theirs }, false, ['rights'])
  // Merged entry by entry this would give ['read', 'publish'], a set that nobody chose.
  expect(() => merge(['read', 'write', 'publish'])).toThrow(OvertakenError)
  expect(merge(['read', 'write'])).toEqual({ rights: ['read'] })
})

it.each([
  ['typed on, it had arrived', 'sent', 'more', 'more'],
  ['typed on, it had not', 'old', 'more', 'more'],
  ['taken back, it had arrived', 'sent', 'old', 'old'],
  ['left as it was sent, it had not', 'old', 'sent', 'sent'],
  ['taken back, somebody else has written', 'theirs', 'old', 'theirs'],
])('takes what was sent without an answer for nobody else’s: %s', (_name, stored, mine, wanted) => {
  const record = (note: string) => ({ note, tags: [note] })
  // The stored value is looked for among 'old' and 'sent', and the match becomes the base; without
  // one it is 'old'. With 'sent' stored, going back to 'old' is therefore a change and wins; with
  // 'theirs' stored, 'old' is no change and theirs stays.
  const merged = mergeRecord(record(mine), [record('old'), record('sent')], record(stored))
  expect(merged).toEqual(record(wanted))
})

it.each([
  ['New words', 'Old', 'New words'],
  ['{"name":"Nib","note":"New words","tools":["a"]}', '{"name":"Nib","note":"Old","tools":["a"]}', 'New words'],
  ['["Nib","New words"]', '["Nib",""]', 'New words'],
])('hands out only what was written: %s', (mine, before, wanted) => expect(ownWords(mine, before)).toBe(wanted))
