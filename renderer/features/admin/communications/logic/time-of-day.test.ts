import { expect, it } from 'vitest'
import { changeLanguage, i18nReady } from '../../../../core/i18n.ts'
import { readTime, writeTime } from './time-of-day.ts'

it.each([
  ['9', '09:00'],
  [' 14:30 ', '14:30'],
  ['14h30', '14:30'],
  ['9 h', '09:00'],
  ['2:30 PM', '14:30'],
  ['12 a.m.', '00:00'],
  ['12:05pm', '12:05'],
  ['24:00', null],
  ['9:60', null],
  ['14 PM', null],
  ['soon', null],
  ['', null],
])('reads %j as %j', (typed, time) => expect(readTime(typed)).toBe(time))

it('reads again what it writes, in both languages', async () => {
  await i18nReady
  for (const [language, written] of [
    ['en', '2:30 PM'],
    ['fr', '14:30'],
  ] as const) {
    await changeLanguage(language)
    expect(writeTime('14:30').replaceAll(/\s/g, ' ')).toBe(written)
    for (const time of ['00:00', '09:05', '12:00', '23:59']) expect(readTime(writeTime(time))).toBe(time)
  }
})
