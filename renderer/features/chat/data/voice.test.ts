/*
 * Checks that a command given to an empty recording isn't carried over to the next one, whose
 * words must stay in the draft. Recorder, transcription and microphone are replaced, and the test
 * itself decides when a recording ends.
 */
import { expect, it, vi } from 'vitest'
import type { ChatPlace } from '../contract.ts'
import { draftScope, readDraft } from './drafts.ts'
import { createVoice } from './voice.ts'

/**
 * Each started recorder leaves its options here, so the test can call `onComplete` by hand; the
 * replaced `stop` does nothing.
 */
const recorders: { onComplete(files: File[]): void }[] = []
vi.mock('../../../ui/voice/recorder.ts', () => ({
  pickRecorderMimeType: () => '',
  audioFileExtensionForMime: () => '',
  startSegmentedRecorder(options: (typeof recorders)[number]) {
    recorders.push(options)
    return { stop: () => undefined }
  },
}))
vi.mock('../../../api/chat.ts', () => ({
  transcribeChatAudio: () => Promise.resolve({ text: 'Read me over', model: 'm', durationMs: 1 }),
}))

it('forgets a command with the recording that came to nothing', async () => {
  const stream = { getTracks: () => [] }
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: () => Promise.resolve(stream) } })
  const place = { userId: 'ada', orgSlug: 'o', wsSlug: 'w' } as ChatPlace
  const voice = createVoice(place)
  const send = vi.fn(() => Promise.resolve())
  await voice.toggle('c')
  voice.sendNow(send)
  // No files means nothing was heard: the state turns to error and `send` isn't called.
  recorders[0]!.onComplete([])
  expect(voice.state.get().state).toBe('error')
  await voice.toggle('c')
  // The first press began a second recording, this one ends it without a command.
  await voice.toggle('c')
  recorders[1]!.onComplete([new File(['x'], 'x')])
  await vi.waitFor(() => expect(readDraft(draftScope(place, 'c')).text).toBe('Read me over'))
  expect(send).not.toHaveBeenCalled()
})
