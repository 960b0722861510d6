/*
 * Follows drafts through sending, failure and reload. The module and `sessionStorage` keep their
 * state between tests, so each test uses scopes of its own.
 */
import { expect, it, vi } from 'vitest'
import type { ChatImageAttachment } from '../contract.ts'
import {
  changeDraft,
  closeDraftProblem,
  dropReturned,
  dropSaid,
  readDraft,
  returnDraft,
  settleDraft,
  takeDraft,
} from './drafts.ts'

const image = (id: string): ChatImageAttachment => ({ id, name: id, url: '' })

it('gives a failed message back before what was written since', () => {
  changeDraft('a', { text: 'First', images: [image('1')] })
  const taken = takeDraft('a')
  expect(readDraft('a')).toMatchObject({ text: '', images: [] })
  changeDraft('a', { text: 'Second', images: [image('2')] })
  // `Second` was written meanwhile, so the joined text is a new message and the key is not kept.
  returnDraft('a', taken, 'No connection', 'key')
  expect(readDraft('a')).toMatchObject({ text: 'First\nSecond', problem: 'No connection', retryKey: undefined })
  expect(readDraft('a').images.map(({ id }) => id)).toEqual(['1', '2'])
  closeDraftProblem('a')
  expect(readDraft('a').problem).toBeUndefined()
})

it('takes out what was sent, and nothing that was written since', () => {
  changeDraft('c', { text: ' Plan the week and one more thought' })
  // The leading space is trimmed before the comparison, and the gap behind the sent words goes
  // with them.
  dropSaid('c', 'Plan the week')
  expect(readDraft('c').text).toBe('and one more thought')

  // `d` is still empty, so the returned draft keeps `key`, which `dropReturned` then compares.
  returnDraft('d', { ...takeDraft('c'), text: 'Hello' }, 'Lost', 'key')
  dropReturned('d', 'another key')
  expect(readDraft('d')).toMatchObject({ text: 'Hello', problem: 'Lost' })
  dropReturned('d', 'key')
  expect(readDraft('d')).toMatchObject({ text: '', images: [] })
  expect(readDraft('d').problem).toBeUndefined()
})

it('knows after a reload which of the words given back have arrived', async () => {
  // Neither is settled, so both still count as on their way and are stored ahead of `Third`.
  for (const text of ['First', 'Second\nline']) {
    changeDraft('r', { text })
    takeDraft('r')
  }
  changeDraft('r', { text: 'Third' })
  changeDraft('s', { text: 'Alone' })
  const { retryKey } = takeDraft('s')
  // The next import runs the module anew with empty maps, while `sessionStorage` stays: this
  // stands for the reload.
  vi.resetModules()
  const reloaded = await import('./drafts.ts')
  // One sent text that equals the whole stored text gets its key back.
  expect(reloaded.readDraft('s')).toMatchObject({ text: 'Alone', retryKey })
  const { text, sent } = reloaded.readDraft('r')
  expect(text).toBe('First\nSecond\nline\nThird')
  // Only the second entry has arrived; its two lines are cut out as one block.
  reloaded.dropArrived('r', (key) => key === sent![1]!.key)
  expect(reloaded.readDraft('r').text).toBe('First\nThird')
  reloaded.dropArrived('r', () => true)
  expect(reloaded.readDraft('r').text).toBe('Third')
})

it('keeps the key of a message that may have arrived until anything changes', () => {
  changeDraft('b', { text: 'Hello' })
  const taken = takeDraft('b')
  // A reload would give it back.
  expect(sessionStorage.getItem('quillon.chatDraft.b')).toBe('Hello')
  // Once settled, nothing is on its way or typed, so the stored entry goes.
  settleDraft('b', taken)
  expect(sessionStorage.getItem('quillon.chatDraft.b')).toBeNull()
  returnDraft('b', taken, 'Lost', 'key')
  expect(readDraft('b').retryKey).toBe('key')
  // The text is the same, but a reply target makes it another message, so the key goes.
  changeDraft('b', { replyTo: { id: 'm', author: 'Marc', excerpt: '' } })
  expect(readDraft('b').retryKey).toBeUndefined()
  expect(sessionStorage.getItem('quillon.chatDraft.b')).toBe('Hello')
  changeDraft('b', { text: '' })
  expect(sessionStorage.getItem('quillon.chatDraft.b')).toBeNull()
})
