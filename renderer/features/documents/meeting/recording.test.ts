/*
 * Drives the meeting recording and its live transcript against a fake recorder, a fake microphone
 * and mocked cloud calls. Fake timers make hours of recording pass at once, and the clock has to
 * be advanced asynchronously so that promises between the timers settle too. The static
 * `Recorder.heard` decides what each stopped recorder delivers, which lets a test change the size
 * of the pieces midway.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { finalizeMeeting, transcribeMeetingChunk } from '../../../api/meetings.ts'
import { text } from '../../../core/i18n.ts'
import { createLiveTranscript } from './live-transcript.ts'
import { createMeetingRecording, MEETING_RECORDER_LIMITS } from './recording.ts'

vi.mock('../../../api/meetings.ts', () => ({ finalizeMeeting: vi.fn(), transcribeMeetingChunk: vi.fn() }))
vi.mock('../../../api/documents.ts', () => ({
  // With no documents listed, the search for a meeting that has already arrived finds nothing, so
  // a retry has to send again.
  listDocumentSummaries: async () => ({ data: [] }),
  getDocument: vi.fn(),
}))

const project = { orgSlug: 'o', wsSlug: 'w', projectId: 'p', projectName: 'P' }
const finalize = vi.mocked(finalizeMeeting)
const transcribe = vi.mocked(transcribeMeetingChunk)

/** The recorder of the meeting, which has long pieces, and not the one of its live transcript. */
let running: Recorder[] = []
class Recorder {
  static isTypeSupported = () => true
  static heard = new Blob(['words'])
  state = 'inactive'
  mimeType = 'audio/webm'
  ondataavailable = (_event: { data: Blob }) => {}
  onstop = () => {}
  start() {
    this.state = 'recording'
    // Stopped recorders drop out when a new one starts, so the list doesn't grow with the number
    // of segments.
    running = [...running.filter(({ state }) => state === 'recording'), this]
  }
  /**
   * Data comes before the stop event, the order in which a real MediaRecorder fires them.
   */
  stop() {
    this.state = 'inactive'
    this.ondataavailable({ data: Recorder.heard })
    this.onstop()
  }
}

beforeEach(() => {
  running = []
  vi.clearAllMocks()
  vi.useFakeTimers()
  vi.stubGlobal('MediaRecorder', Recorder)
  const stream = { getTracks: () => [{ stop() {} }] }
  Object.defineProperty(navigator, 'mediaDevices', { value: { getUserMedia: async () => stream }, configurable: true })
  transcribe.mockResolvedValue({ text: '' })
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  }
})

it('ends by itself when it is full, and keeps all that was said until the cloud has it', async () => {
  const recording = createMeetingRecording(project, 'me')
  finalize.mockRejectedValueOnce(new Error('no')).mockResolvedValue({ document: { id: 'd' } } as never)
  await recording.start('Launch')
  const { partMs, parts } = MEETING_RECORDER_LIMITS
  // That is 300,010 ms × 60 + 60,000 ms = 18,060,600 ms. At five bytes a part the total size stays
  // far below its limit, so the number of parts ends the recording.
  await vi.advanceTimersByTimeAsync((partMs + 10) * parts + 60_000)
  expect(recording.state.get()).toMatchObject({ phase: 'kept', parts })
  recording.retry()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(recording.state.get()).toMatchObject({ phase: 'done', documentId: 'd' })
  const [, , , files, details] = finalize.mock.calls[1]!
  expect([files.length, files[0]!.name, details!.title]).toEqual([parts, 'meeting-part-1.webm', 'Launch'])
})

it('says why it can’t begin, and can begin again', async () => {
  const recording = createMeetingRecording(project, 'me')
  const refuse = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValueOnce(new Error('denied'))
  await recording.start('Launch')
  expect(recording.state.get()).toMatchObject({
    phase: 'idle',
    message: text('meetingModal.errorMicrophoneUnavailable'),
  })
  refuse.mockRestore()
  await recording.start('Launch')
  expect(recording.state.get()).toMatchObject({ phase: 'recording', message: null })
  recording.discard()
  expect(running.every(({ state }) => state === 'inactive')).toBe(true)
  expect(finalize).not.toHaveBeenCalled()
})

it('hands over what came before a part that is too large, and says so', async () => {
  const recording = createMeetingRecording(project, 'me')
  // A request that never settles keeps a later failure from replacing the message under test.
  finalize.mockReturnValue(new Promise(() => {}))
  await recording.start('Launch')
  const { partMs, partBytes } = MEETING_RECORDER_LIMITS
  await vi.advanceTimersByTimeAsync(partMs + 10)
  const usual = Recorder.heard
  // One byte over the limit; a bare size is enough, as the content isn't read.
  Recorder.heard = { size: partBytes + 1 } as Blob
  await vi.advanceTimersByTimeAsync(partMs)
  Recorder.heard = usual
  expect(recording.state.get()).toMatchObject({ parts: 1, message: text('meetingModal.errorFinalPartTooLarge') })
})

it('writes down the newest piece of those that came while the cloud was slow', async () => {
  const answers: ((reply: { text: string }) => void)[] = []
  transcribe.mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  const [onText, onStatus] = [vi.fn(), vi.fn()]
  const live = createLiveTranscript({ project, startedAt: Date.now(), onText, onStatus })
  // 'a' is sent at once, 'bb' waits, and 'ccc' takes its place.
  for (const words of ['a', 'bb', 'ccc']) live.hear(new File([words], 'x', { type: 'audio/webm' }))
  answers[0]!({ text: 'first' })
  await vi.advanceTimersByTimeAsync(0)
  expect(transcribe.mock.calls.map(([, , , file, { sequence }]) => [file.name, file.size, sequence])).toEqual([
    ['meeting-live-0.webm', 1, 0],
    ['meeting-live-1.webm', 3, 1],
  ])
  // Both waiting pieces report a delay; the second request stays unanswered, so no 'idle' follows.
  expect(onStatus.mock.calls.flat()).toEqual(['syncing', 'delayed', 'delayed', 'syncing'])
})
