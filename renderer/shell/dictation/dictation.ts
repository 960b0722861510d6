/*
 * Records speech and puts its transcription into a text field. `start` notes the field and caret,
 * asks for the microphone and hands the stream to `record`; once the recorder completes, `write`
 * has the files transcribed, joined and inserted. The phase in the store goes from idle through
 * recording and transcribing back to idle, or to error, which ends by itself. `open` has to come
 * before `start`, because `isOver` begins as true and a stream that arrives in that state is
 * stopped at once.
 */
import { text } from '../../core/i18n.ts'
import { createStore } from '../../core/store.ts'
import type { TextKey } from '../../core/texts.ts'
import { startAudioMeter } from '../../ui/voice/audio-meter.ts'
import {
  audioFileExtensionForMime,
  pickRecorderMimeType,
  startSegmentedRecorder,
  type SegmentedRecorder,
} from '../../ui/voice/recorder.ts'
import { joinSegmentTranscriptions, type SegmentTranscription } from '../../ui/voice/transcription.ts'
import { IDLE_WAVEFORM_LEVELS } from '../../ui/voice/waveform-levels.ts'
import { captureTextSelection, insertDictationText, type SavedSelection } from './insert.ts'
import type { DictationPhase } from './placement.ts'
import { isDictationTargetValid } from './target.ts'

/** The field that the words are for, and where in it they go. */
interface Aim {
  field: HTMLElement
  selection: SavedSelection
}

const aimAt = (field: HTMLElement): Aim => ({ field, selection: captureTextSelection(field) })

/**
 * A retry passes on the same `files` and the same `known` map, even when it is aimed at another
 * field.
 */
interface Recording extends Aim {
  files: File[]
  /** What is written down already. */
  known: Map<File, SegmentTranscription>
}

const SECOND_TRY_AFTER_MS = 800
const ERROR_SHOWN_MS = 3000
const RETRY_OFFERED_MS = 15_000

const INITIAL = {
  phase: 'idle' as DictationPhase,
  error: '',
  levels: IDLE_WAVEFORM_LEVELS as readonly number[],
  elapsedMs: 0,
}

/** Records somebody, has it written down, and puts it into the field that they were in when they began. */
export function createDictation(transcribe: (file: File) => Promise<SegmentTranscription>) {
  const state = createStore<Readonly<typeof INITIAL>>(INITIAL)
  let recorder: SegmentedRecorder | undefined
  // Does nothing until `record` replaces it, so `closeMicrophone` may be called at any time, and
  // more than once.
  let release = () => {}
  let isOpening = false
  let isOver = true
  let unheard: Recording | undefined
  let errorTimer: ReturnType<typeof setTimeout> | undefined

  const change = (fields: Partial<typeof INITIAL>) => state.set((now) => ({ ...now, ...fields }))
  // The timer has to go first: left running, an old error's timer would reset a recording begun
  // since.
  const rest = () => {
    clearTimeout(errorTimer)
    unheard = undefined
    change(INITIAL)
  }
  // A recording lives as long as its error shows: 15 seconds with a retry on offer, after which
  // `rest` drops it. Errors without one go after 3 seconds.
  const fail = (error: string, retry?: Recording) => {
    clearTimeout(errorTimer)
    unheard = retry
    change({ phase: 'error', error })
    errorTimer = setTimeout(rest, retry ? RETRY_OFFERED_MS : ERROR_SHOWN_MS)
  }
  const failWith = (key: TextKey) => fail(text(key))
  const closeMicrophone = () => {
    release()
    release = () => {}
    recorder = undefined
  }

  const write = async (recording: Recording) => {
    const { field, selection, files, known } = recording
    change({ phase: 'transcribing', error: '' })
    // A failed file is sent once more after 800 ms; a second failure rejects and ends in the catch
    // below.
    const patiently = (file: File) =>
      transcribe(file).catch(async () => {
        await new Promise((done) => setTimeout(done, SECOND_TRY_AFTER_MS))
        return transcribe(file)
      })
    try {
      const { text: words } = await joinSegmentTranscriptions(files, patiently, known)
      // Closing does not cancel a transcription under way, so its result is dropped here.
      if (isOver) return
      if (!words.trim()) return failWith('voiceDictation.errorEmpty')
      // The words are not lost with their field: the recording is kept, and the next `start` can
      // aim it elsewhere.
      if (!insertDictationText(field, words, selection)) return fail(text('voiceDictation.targetLost'), recording)
      rest()
    } catch {
      if (!isOver) fail(text('voiceDictation.errorRetry'), recording)
    }
  }

  const record = (stream: MediaStream, aim: Aim) => {
    const stopMeter = startAudioMeter(stream, (levels, elapsedMs) => change({ levels, elapsedMs }))
    release = () => {
      stopMeter()
      for (const track of stream.getTracks()) track.stop()
    }
    recorder = startSegmentedRecorder({
      stream,
      mimeType: pickRecorderMimeType(),
      filenamePrefix: `dictation-${Date.now()}`,
      extensionForMimeType: audioFileExtensionForMime,
      onComplete(files) {
        closeMicrophone()
        if (files.length) void write({ ...aim, files, known: new Map() })
        else failWith('voiceDictation.errorEmpty')
      },
      onError() {
        closeMicrophone()
        failWith('voiceDictation.errorGeneric')
      },
    })
    change({ phase: 'recording' })
  }

  return {
    state,

    /** Begins to listen, or has what was said before written down once more. */
    async start(field: HTMLElement) {
      const { phase } = state.get()
      // While permission is awaited the phase is still idle, so `isOpening` is what keeps a second
      // call out.
      if (isOpening || phase === 'recording' || phase === 'transcribing') return
      // Read before `rest`, which clears it.
      const retry = unheard
      rest()
      // What was said for a field that is gone is for the one that the person is in now.
      if (retry) return write(isDictationTargetValid(retry.field) ? retry : { ...retry, ...aimAt(field) })
      if (!isDictationTargetValid(field)) return failWith('voiceDictation.targetLost')
      // As of now: the person may go elsewhere while they speak.
      const aim = aimAt(field)
      isOpening = true
      try {
        const stream = await navigator.mediaDevices.getUserMedia({
          audio: { channelCount: 1, echoCancellation: true, noiseSuppression: true, autoGainControl: true },
        })
        // The closer may have run while permission was pending. `release` does not know this
        // stream yet, so its tracks are stopped here.
        if (isOver) for (const track of stream.getTracks()) track.stop()
        else record(stream, aim)
      } catch {
        // Also covers a throw inside `record`, when the meter and the stream are already in use.
        closeMicrophone()
        failWith('voiceDictation.errorPermission')
      }
      isOpening = false
    },
    stop: () => recorder?.stop(),

    /** Ready to listen until the returned function is called, which lets go of the microphone. */
    open() {
      isOver = false
      return () => {
        isOver = true
        clearTimeout(errorTimer)
        recorder?.abort()
        closeMicrophone()
      }
    },
  }
}
