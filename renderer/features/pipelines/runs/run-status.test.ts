/*
 * Pins down how durations, sizes and unknown statuses are written, mostly at the edges of rounding
 * and units.
 */
import { expect, it } from 'vitest'
import { formatRetentionBytes } from './formats.ts'
import { formatRunDuration, runStatusStyle } from './run-status.ts'

it.each([
  [59.9, '59s'],
  [61, '1m 1s'],
  [3600, '60m 0s'],
  [-2, '0s'],
])('writes %d seconds as %s', (seconds, written) => {
  const start = '2027-01-15T09:00:00.000Z'
  expect(formatRunDuration(start, Date.parse(start) + seconds * 1000)).toBe(written)
})

// 184,000 / 1024 is about 179.7; from 10 upwards decimals are dropped, hence 180.
it.each([
  [undefined, '-'],
  [512, '512 B'],
  [1536, '1.5 KB'],
  [184_000, '180 KB'],
  [1024 ** 2, '1.0 MB'],
  [5000 * 1024 ** 3, '5,000 GB'],
])('writes %s bytes as %s', (bytes, written) => {
  expect(formatRetentionBytes(bytes)).toBe(written)
})

// Every object inherits `toString`, so a plain lookup would find a function.
it('keeps a status neutral that it does not know', () => {
  expect(runStatusStyle('toString')).toMatchObject({ variant: 'default' })
})
