import { expect, it, vi } from 'vitest'
import { OvertakenError } from './overtaken.ts'
import { createSharedRecord } from './shared-record.ts'

it('stores what was changed here over the newest record, and asks about a field that two have changed', async () => {
  const before = { name: 'Nib', note: '', color: 'red' }
  const write = vi.fn((merged: typeof before) => Promise.resolve(merged))
  const record = createSharedRecord(before)
  await record.save({ ...before, note: 'Mine' }, { ...before, name: 'Quill' }, write)
  expect(write).toHaveBeenLastCalledWith({ name: 'Quill', note: 'Mine', color: 'red' })

  const theirs = { name: 'Quill', note: 'Theirs', color: 'blue' }
  const mine = { ...before, note: 'Mine again' }
  await expect(record.save(mine, theirs, write)).rejects.toThrow(OvertakenError)
  expect(write).toHaveBeenCalledTimes(1)
  await record.save(mine, theirs, write, true)
  expect(write).toHaveBeenLastCalledWith({ ...theirs, note: 'Mine again' })
})
