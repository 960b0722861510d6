/*
 * Tests how a description survives lost answers, conflicts and the deletion of its card. The first
 * test joins a real working copy to `storedWith` and an in-memory cloud; the others call the
 * rescue and the list of deleted cards directly. Kept words live in session storage under the
 * card's id, so each test uses an id of its own.
 */
import { afterEach, expect, it, onTestFinished, vi } from 'vitest'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { createWorkingCopy } from '../../../core/working-copy.ts'
import { keptDescription, knownGone, noteGone, rescueWords, storedWith } from './description-copy.ts'

afterEach(() => vi.unstubAllGlobals())

/** A description in the cloud. The answers to the first two saves get lost. */
function open() {
  const cloud = { text: 'old', saves: 0 }
  const copy = createWorkingCopy<string, string>(
    { text: 'old', revision: '0' },
    {
      ...storedWith(async ({ description, baseDescription }) => {
        // Accepts the new text as well as the base, so a repeated save whose first answer was lost
        // is no conflict: base "old", cloud and description both "by mistake".
        if (![baseDescription, description].includes(cloud.text)) throw new CardDescriptionConflictError(cloud.text)
        cloud.text = description
        // Throws after the text was stored, which makes it a lost answer and not a failed save.
        // Counts 0 and 1 throw; the third save answers with revision "3".
        if (cloud.saves++ < 2) throw new Error('lost')
        return { description, updatedAt: String(cloud.saves) }
      }),
      keep: keptDescription('card-0'),
      pause: 700,
    },
  )
  const write = (text: string) => {
    copy.edit(() => text)
    return copy.save()
  }
  return { cloud, copy, write }
}

it('asks nobody about their own words after a lost answer, and takes back what they have taken back', async () => {
  const { cloud, copy, write } = open()
  expect(await write('by mistake')).toBe(true)
  // Going back to the first text must still reach the cloud, which holds "by mistake" by now.
  expect(await write('old')).toBe(true)
  expect(cloud.text).toBe('old')
  const other = open()
  await other.write('one')
  expect(await other.write('one two')).toBe(true)
  expect(other.cloud.text).toBe('one two')

  // Changed behind the copy's back: "theirs" is neither the base "old" nor the new "mine", so the
  // save is refused until `settle(true)` picks the own words.
  cloud.text = 'theirs'
  expect(await write('mine')).toBe(false)
  expect(copy.standing.get()).toMatchObject({ state: 'contested', theirs: { text: 'theirs' }, mine: 'mine' })
  expect(await copy.settle(true)).toBe(true)
  expect(cloud.text).toBe('mine')
})

it('copies what was being written into a deleted card, or leaves it at hand', async () => {
  // Only the first clipboard call is refused, which brings out the offer with its copy action.
  const writeText = vi.fn<(text: string) => Promise<void>>().mockRejectedValueOnce(new Error('refused'))
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  // Refills both drafts before each case, because `rescueWords` empties them.
  const write = () => {
    keptDescription('card-1').write({ text: 'My words', base: { text: '', revision: '0' }, sent: [] })
    sessionStorage.setItem('quillon.draft.card-comment:card-1', '"My remark"')
  }
  write()
  const offer = await rescueWords('card-1')
  // The drafts are gone by now; the action still holds the words it was made with.
  offer.action!.onAction()
  expect(writeText).toHaveBeenLastCalledWith('My words\n\nMy remark')
  write()
  // Forgets the earlier calls, so the check below speaks of the `isLeft` case alone.
  writeText.mockClear()
  expect(await rescueWords('card-1', true)).toMatchObject({ message: offer.message, stays: true })
  expect(writeText).not.toHaveBeenCalled()
  write()
  expect(await rescueWords('card-1')).toEqual({ type: 'info', message: expect.stringContaining('clipboard') })
  // Nothing is left to rescue, so the plain message about the deleted card comes.
  expect((await rescueWords('card-1')).message).not.toContain('clipboard')
})

it('keeps silent about a card that somebody has deleted, but not to whoever looks for it later', () => {
  // Has to precede `noteGone`, whose timer would otherwise run on the real clock.
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  noteGone('card-2')
  expect(knownGone.has('card-2')).toBe(true)
  vi.advanceTimersByTime(10_000)
  expect(knownGone.has('card-2')).toBe(false)
})
