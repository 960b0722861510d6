/*
 * Walks one draft through being kept, moved and forgotten, and looks at localStorage after the
 * steps. They build on each other: what one leaves stored is what the next begins with.
 */
import { expect, it, vi } from 'vitest'
import { draftOf } from '../logic/campaign-draft.ts'
import { forgetCampaign, keepCampaign, keyOf, moveKeptCampaign, readKeptCampaign } from './kept-campaigns.ts'

it('keeps a short text at once and a long one at the next pause, and ties it to its campaign once that is made', () => {
  vi.useFakeTimers()
  const draft = { ...draftOf(null), title: 'Spring' }
  keepCampaign(null, { draft, origin: 'one' }, '')
  expect(localStorage.length).toBe(1)
  moveKeptCampaign('made', 'another', '')
  expect(readKeptCampaign('made')).toBeNull()
  moveKeptCampaign('made', 'one', '')
  expect([readKeptCampaign(null), readKeptCampaign('made')?.draft.draft]).toEqual([null, draft])

  // 100,000 letters are above the limit of 20,000, so the write waits 400 ms; the 1,000 ms below
  // cover that.
  const long = { ...draft, discord: { fr: 'x'.repeat(100_000), en: '' } }
  keepCampaign('made', { draft: long, origin: 'one' }, '')
  expect(Object.values(localStorage)[0]).not.toContain('xxx')
  vi.advanceTimersByTime(1000)
  expect(Object.values(localStorage)[0]).toContain('xxx')
  // This key is of the shorter text, not of the one kept now.
  forgetCampaign('made', keyOf(draft))
  expect(readKeptCampaign('made')).not.toBeNull()
  forgetCampaign('made', keyOf(long))
  expect(localStorage.length).toBe(0)
  vi.useRealTimers()
})
