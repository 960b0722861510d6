/*
 * Checks the voice helpers without a microphone: durations and file endings, joining transcripts
 * with a cache, adding lines, and a recording that breaks off. The last uses a stub recorder whose
 * stop delivers data and then its end within the same call, so the results can be read right after
 * the error is raised.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { audioFileExtensionForMime, startSegmentedRecorder } from './recorder.ts'
import { appendTranscriptLine, joinSegmentTranscriptions, type SegmentTranscription } from './transcription.ts'
import { buildSyntheticWaveformLevels, formatRecordingDuration } from './waveform-levels.ts'

it('says how long a recording is, and in which format', () => {
  // Parts of a second are dropped, a negative time counts as zero, and minutes run on past the
  // hour.
  expect([-500, 59_999, 60_000, 4_500_000].map(formatRecordingDuration)).toEqual(['0:00', '0:59', '1:00', '75:00'])
  const types = ['audio/mp4;codecs=x', 'audio/ogg', 'audio/mpeg', 'audio/wav', 'audio/x']
  expect(types.map(audioFileExtensionForMime)).toEqual(['.m4a', '.ogg', '.mp3', '.wav', '.webm'])
  expect(buildSyntheticWaveformLevels(3)).toHaveLength(64)
})

it('goes on with the file that failed', async () => {
  const files = ['a', 'b', 'c'].map((name) => new File([name], name))
  const transcribe = vi.fn(async ({ name }: File): Promise<SegmentTranscription> => ({
    text: name === 'b' ? ' ' : ` ${name} `,
    model: name === 'c' ? '' : name,
    durationMs: 10,
  }))
  const known = new Map<File, SegmentTranscription>()
  transcribe.mockRejectedValueOnce(new Error('no'))
  await expect(joinSegmentTranscriptions(files, transcribe, known)).rejects.toThrow('no')
  await joinSegmentTranscriptions(files.slice(0, 2), transcribe, known)
  const whole = await joinSegmentTranscriptions(files, transcribe, known)
  // The blank b adds no line but still counts its 10 ms, and c names no model, so that of b stays.
  expect(whole).toEqual({ text: 'a\nc', model: 'b', durationMs: 30 })
  // One failed call for a, then a and b, then c alone, since the cache holds the first two: 1 + 2
  // + 1.
  expect(transcribe).toHaveBeenCalledTimes(4)
})

it('adds a line to a text', () => {
  expect(appendTranscriptLine('a \n', ' b')).toBe('a\nb')
  expect(appendTranscriptLine('', ' b')).toBe('b')
  expect(appendTranscriptLine('a', ' ')).toBe('a')
})

it.each([
  ['hands over what was said', 'words', ['a-1.webm']],
  ['fails where nothing was', '', undefined],
])('%s when a recording breaks off', (_, heard, expected) => {
  class Recorder {
    state = 'inactive'
    mimeType = 'audio/webm'
    ondataavailable = (_event: { data: Blob }) => {}
    onerror = () => {}
    onstop = () => {}
    start() {
      this.state = 'recording'
    }
    stop() {
      this.state = 'inactive'
      // Data comes before the end, as in a browser. With an empty blob no file is counted, so the
      // failure leads to onError instead of onComplete.
      this.ondataavailable({ data: new Blob([heard]) })
      this.onstop()
    }
  }
  vi.stubGlobal('MediaRecorder', Recorder)
  onTestFinished(() => void vi.unstubAllGlobals())
  let result: string[] | undefined
  const onError = vi.fn()
  const recording = startSegmentedRecorder({
    stream: {} as MediaStream,
    filenamePrefix: 'a',
    extensionForMimeType: audioFileExtensionForMime,
    onComplete: (files) => (result = files.map(({ name }) => name)),
    onError,
  })
  ;(recording.getActiveRecorder() as unknown as Recorder).onerror()
  expect(result).toEqual(expected)
  expect(onError).toHaveBeenCalledTimes(expected ? 0 : 1)
})
