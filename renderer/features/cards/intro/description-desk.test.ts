/*
 * Tests the description desk against an in-memory store that refuses a save whose base is not the
 * text it holds. The desk has to keep track of that base through saves, conflicts and a reload.
 * The last test covers the rescue of unsaved words into the clipboard.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { CardDescriptionConflictError } from '../../../api/errors.ts'
import { keepUnsavedText, readUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import { createDescriptionDesk, descriptionDraftKey, rescueWords } from './description-desk.ts'

afterEach(() => vi.unstubAllGlobals())

/** A stored description that refuses to be overwritten by somebody who hasn't seen it. */
function store(first: string) {
  const cloud = { text: first, saves: 0 }
  const send = async (text: string, base: string) => {
    if (base !== cloud.text) throw new CardDescriptionConflictError(cloud.text)
    cloud.text = text
    // Counts accepted saves only, as a refused one has thrown before.
    cloud.saves++
  }
  return { cloud, send }
}

it('sends nothing for the stored text, and asks before it replaces the words of somebody else', async () => {
  const { cloud, send } = store('one')
  const desk = createDescriptionDesk('one', send)
  // Differs from the stored text by outer whitespace alone, so it is not sent; the two saves after
  // it make the count 2.
  await desk.save(' one\n')
  await desk.save('one two')
  await desk.save('one')
  expect(cloud).toEqual({ text: 'one', saves: 2 })

  cloud.text = 'theirs'
  await expect(desk.save('mine')).rejects.toThrow(CardDescriptionConflictError)
  expect(desk.standing.get()).toEqual({ base: 'one', theirs: 'theirs' })
  // A refusal does not move the base: without `settle` the next save is refused too.
  await expect(desk.save('mine, longer')).rejects.toThrow(CardDescriptionConflictError)
  desk.settle()
  await desk.save('mine, longer')
  expect(cloud.text).toBe('mine, longer')
})

it('takes a text that stands there already for saved', async () => {
  const { cloud, send } = store('same')
  // The base is outdated, but the refusal names "same", the very text being saved. The desk takes
  // that as its new base, so "next" goes through as the first counted save.
  const desk = createDescriptionDesk('before the reload', send)
  await desk.save('same')
  await desk.save('next')
  expect(cloud).toEqual({ text: 'next', saves: 1 })
})

it('copies what was being written into a deleted card, and forgets it only then', async () => {
  const writeText = vi.fn<(text: string) => Promise<void>>().mockRejectedValueOnce(new Error('refused'))
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  const key = descriptionDraftKey('card-1')
  keepUnsavedText(key, { text: 'My words', base: '' })
  // The refused clipboard call gives false and the draft stays, so a second try can still copy it.
  expect(await rescueWords('card-1')).toBe(false)
  expect(readUnsavedText(key)?.text).toBe('My words')
  sessionStorage.setItem('quillon.draft.card-comment:card-1', '"My remark"')
  expect(await rescueWords('card-1')).toBe(true)
  expect(writeText).toHaveBeenLastCalledWith('My words\n\nMy remark')
  // The successful copy has cleared the drafts, so there is nothing more to rescue.
  expect(await rescueWords('card-1')).toBe(false)
})
