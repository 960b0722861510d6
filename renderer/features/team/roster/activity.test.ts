import { expect, it } from 'vitest'
import { text } from '../../../core/i18n.ts'
import { formatLastActivity } from './activity.ts'

const now = Date.UTC(2026, 0, 2)
const said = (minutes: number) => formatLastActivity(new Date(now - minutes * 60_000).toISOString(), now, text)

it('counts in the largest whole unit', () => {
  expect([-5, 0].map(said)).toEqual([text('team.agents.justNow'), text('team.agents.justNow')])
  expect(said(59)).toBe(text('team.agents.minutesAgo', { count: 59 }))
  expect(said(60)).toBe(text('team.agents.hoursAgo', { count: 1 }))
  expect(said(24 * 60 - 1)).toBe(text('team.agents.hoursAgo', { count: 23 }))
  expect(said(24 * 60)).toBe(text('team.agents.daysAgo', { count: 1 }))
  expect(formatLastActivity(null, now, text)).toBe(text('team.agents.never'))
})
