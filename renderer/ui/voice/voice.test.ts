import { expect, it, vi } from 'vitest'
import { audioFileExtensionForMime } from './recorder.ts'
import { appendTranscriptLine, joinSegmentTranscriptions, type SegmentTranscription } from './transcription.ts'
import { buildSyntheticWaveformLevels, formatRecordingDuration } from './waveform-levels.ts'

it('says how long a recording is, and in which format', () => {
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
  expect(whole).toEqual({ text: 'a\nc', model: 'b', durationMs: 30 })
  expect(transcribe).toHaveBeenCalledTimes(4)
})

it('adds a line to a text', () => {
  expect(appendTranscriptLine('a \n', ' b')).toBe('a\nb')
  expect(appendTranscriptLine('', ' b')).toBe('b')
  expect(appendTranscriptLine('a', ' ')).toBe('a')
})
