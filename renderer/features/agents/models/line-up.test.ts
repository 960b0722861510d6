/*
 * Checks which approved model is recommended for a job, which pending ones count as newer, and how
 * a release month is written. The first two tests share one set of approved models, whose dates
 * are chosen so that tier, day and missing date each decide a case.
 */
import { expect, it } from 'vitest'
import type { AiModelCatalogEntry } from '../../../api/admin-records.ts'
import { formatModelReleaseMonth, listNewerPendingModels, pickDefaultModelForSlot } from './line-up.ts'

type Line = [modelId: string, kind: string, tier: AiModelCatalogEntry['tier'], releasedAt: string | null]

/**
 * Fills just the fields that the tested functions read, hence the cast.
 */
const model = ([modelId, kind, tier, releasedAt]: Line, status: AiModelCatalogEntry['status']) =>
  ({ id: modelId, modelId, kind, tier, releasedAt, status }) as AiModelCatalogEntry

const approved: Line[] = [
  ['old-standard', 'text', 'standard', '2025-01-10'],
  ['new-premium', 'text', 'premium', '2026-05-01'],
  ['old-fast', 'text', 'fast', '2026-03-01'],
  ['new-economic', 'text', 'economic', '2026-04-01'],
  ['undated', 'text', 'economic', null],
  ['image-fast', 'image', 'fast', '2026-02-02T20:00:00Z'],
  ['image-standard', 'image', 'standard', '2026-02-02T01:00:00Z'],
]
const entries = approved.map((line) => model(line, 'approved'))

it('recommends the newest model of the tiers that suit a job best', () => {
  const pick = (slot: Parameters<typeof pickDefaultModelForSlot>[1]) => pickDefaultModelForSlot(entries, slot)?.modelId
  // The premium model is newer, but for this job the standard tier comes first.
  expect(pick('main')).toBe('old-standard')
  // Fast and economic form one group here, so the date decides: April beats March.
  expect(pick('fast')).toBe('new-economic')
  // Both came out that day.
  expect(pick('image')).toBe('image-standard')
  // No transcription model is approved, so the pick is null and `?.` makes it undefined.
  expect(pick('transcription')).toBeUndefined()
})

it('lists what is newer than everything approved of its kind', () => {
  // "same-day" is later than "new-premium" by hours only, and whole days are compared. With no
  // approved transcription model any readable date is new enough, even one of 2020, but a missing
  // date isn't.
  const pending: Line[] = [
    ['same-day', 'text', 'fast', '2026-05-01T23:00:00Z'],
    ['newer', 'text', 'fast', '2026-05-02'],
    ['newest', 'text', 'fast', '2026-06-02'],
    ['no-date', 'transcription', 'fast', null],
    ['first-of-kind', 'transcription', 'fast', '2020-01-01'],
    ['not-asked', 'image', 'fast', '2027-01-01'],
  ]
  const all = [...entries, ...pending.map((line) => model(line, 'pending'))]
  const found = listNewerPendingModels(all, ['text', 'transcription']).map(({ modelId }) => modelId)
  expect(found).toEqual(['newest', 'newer', 'first-of-kind'])
})

it('names the month of a release as it is everywhere', () => {
  // In a time zone west of Greenwich this would read February if the bare date weren't formatted
  // in UTC.
  expect(formatModelReleaseMonth('2026-03-01', 'en-US')).toBe('Mar 2026')
  expect(formatModelReleaseMonth('2026-03-01', 'fr-FR')).toBe('mars 2026')
  expect(formatModelReleaseMonth('soon', 'en-US')).toBeNull()
  expect(formatModelReleaseMonth(null, 'en-US')).toBeNull()
})
