import { getDocument, listDocumentSummaries } from '../../../api/documents.ts'
import { finalizeMeeting } from '../../../api/meetings.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { sendOnce, type Attempt } from '../../../ui/forms/made-once.ts'
import { audioFileExtensionForMime, pickRecorderMimeType, startSegmentedRecorder } from '../../../ui/voice/recorder.ts'
import { appendTranscriptLine } from '../../../ui/voice/transcription.ts'
import type { MeetingProject } from './asked.ts'
import { createLiveTranscript, type LiveStatus } from './live-transcript.ts'

export const MEETING_RECORDER_LIMITS = {
  liveSegmentMs: 10_000,
  partMs: 300_000,
  partBytes: 23_068_672,
  parts: 60,
  totalBytes: 230_686_720,
  warningRatio: 0.8,
}
const LIMITS = MEETING_RECORDER_LIMITS
/** Before another microphone is tried for the live transcript. */
const AGAIN_MS = 250

export interface MeetingState {
  /** What the document will be called. */
  title: string
  /** `kept`: the recording has ended and could not be handed over yet. */
  phase: 'idle' | 'requesting' | 'recording' | 'finalizing' | 'kept' | 'done'
  live: LiveStatus
  /** What went wrong, or why the recording has ended by itself. */
  message: string | null
  startedAt: number
  /** Null while it goes on. */
  endedAt: number | null
  transcript: string
  parts: number
  bytes: number
  stream: MediaStream | null
  /** What the meeting has become. */
  documentId: string | null
}

const NOTHING: MeetingState = {
  title: '',
  phase: 'idle',
  live: 'idle',
  message: null,
  startedAt: 0,
  endedAt: null,
  transcript: '',
  parts: 0,
  bytes: 0,
  stream: null,
  documentId: null,
}

export const megabytes = (bytes: number) =>
  formatNumber(Math.ceil(bytes / 1024 / 1024), { style: 'unit', unit: 'megabyte' })
export const isNearLimit = ({ parts, bytes }: Pick<MeetingState, 'parts' | 'bytes'>) =>
  parts >= Math.floor(LIMITS.parts * LIMITS.warningRatio) || bytes >= LIMITS.totalBytes * LIMITS.warningRatio

/** Why a recording can't grow any more; undefined while it can. */
const fullness = ({ parts, bytes }: MeetingState) => {
  if (parts >= LIMITS.parts) return text('meetingModal.errorTooManyParts', { maxParts: LIMITS.parts })
  if (bytes + LIMITS.partBytes > LIMITS.totalBytes)
    return text('meetingModal.errorTotalTooLarge', { maxSize: megabytes(LIMITS.totalBytes) })
  return undefined
}

/**
 * Records one meeting, and hands it to the cloud, which makes a document of it. What was said is kept until it has
 * arrived there: a microphone that goes away or a limit end the recording, and a refusal can be tried again.
 */
export function createMeetingRecording(project: MeetingProject, userId: string | undefined) {
  const state = createStore(NOTHING)
  const change = (changes: Partial<MeetingState>) => state.set((now) => ({ ...now, ...changes }))
  const fail = (key: TextKey) => change({ phase: 'idle', message: text(key) })

  let parts: { file: File; durationMs: number }[] = []
  let attempt: Attempt = { key: '' }
  /** Somebody has ended the recording: it did not break off. */
  let isWanted = false
  let isOver = false
  let endLive = () => {}
  let recorder: ReturnType<typeof startSegmentedRecorder> | undefined

  const release = () => {
    endLive()
    for (const track of state.get().stream?.getTracks() ?? []) track.stop()
    change({ stream: null, live: 'idle' })
  }

  /** The meetings of this name that the person has recorded: two people may record the same one. */
  const listOwn = async () => {
    const { orgSlug, wsSlug, projectId } = project
    const { title } = state.get()
    const { data } = await listDocumentSummaries(orgSlug, wsSlug)
    const alike = data.filter((one) => one.docType === 'meeting' && one.projectId === projectId && one.title === title)
    const documents = await Promise.all(alike.map(({ id }) => getDocument(orgSlug, wsSlug, id)))
    return documents.filter(({ ownerId }) => ownerId === userId)
  }
  const send = async () => {
    const { title, startedAt, transcript, endedAt } = state.get()
    const end = endedAt ?? Date.now()
    const files = parts.map(({ file }) => file)
    const { document } = await finalizeMeeting(project.orgSlug, project.wsSlug, project.projectId, files, {
      title,
      startedAt: new Date(startedAt).toISOString(),
      endedAt: new Date(end).toISOString(),
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
      liveTranscript: transcript,
      durationMs: end - startedAt,
      partDurationsMs: parts.map(({ durationMs }) => Math.round(durationMs)),
    })
    return document
  }
  const handOver = async () => {
    change({ phase: 'finalizing' })
    try {
      // An answer that got lost may have brought the document already.
      const document = await sendOnce(attempt, send, { list: listOwn, isIt: () => true })
      if (isOver) return
      parts = []
      change({ phase: 'done', documentId: document.id })
    } catch (error) {
      if (isOver) return
      const message = safeErrorMessage(error, text('api.meetings.finalizeError'))
      change({ phase: parts.length ? 'kept' : 'idle', message })
    }
  }

  /** Listens beside the recording, in short pieces. Where that fails, the recording goes on without. */
  const listen = (stream: MediaStream, startedAt: number) => {
    const transcript = createLiveTranscript({
      project,
      startedAt,
      onStatus: (live) => change({ live }),
      onText: (line) => state.set((now) => ({ ...now, transcript: appendTranscriptLine(now.transcript, line) })),
    })
    let pieces: ReturnType<typeof startSegmentedRecorder> | undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const startAgain = () => {
      change({ live: 'delayed' })
      timer = setTimeout(start, AGAIN_MS)
    }
    function start() {
      try {
        pieces = startSegmentedRecorder({
          stream,
          mimeType: pickRecorderMimeType(),
          segmentMs: LIMITS.liveSegmentMs,
          filenamePrefix: 'meeting-live',
          extensionForMimeType: audioFileExtensionForMime,
          onFile: transcript.hear,
          onComplete: startAgain,
          onError: startAgain,
        })
      } catch {
        change({ live: 'delayed' })
      }
    }
    start()
    return () => {
      clearTimeout(timer)
      pieces?.abort()
      transcript.end()
    }
  }

  return {
    state,
    /** Asks for the microphone, and begins. */
    async start(title: string) {
      if (typeof MediaRecorder === 'undefined' || !navigator.mediaDevices?.getUserMedia)
        return fail('meetingModal.errorUnsupported')
      state.set({ ...NOTHING, title, phase: 'requesting' })
      parts = []
      isWanted = false
      attempt = { key: crypto.randomUUID() }
      let stream: MediaStream
      try {
        stream = await navigator.mediaDevices.getUserMedia({ audio: true })
      } catch {
        return fail('meetingModal.errorMicrophoneUnavailable')
      }
      const startedAt = Date.now()
      change({ stream, startedAt })
      if (isOver) return release()
      const finish = () => {
        if (isOver) return
        release()
        change({ endedAt: Date.now() })
        if (!isWanted && !state.get().message) change({ message: text('meetingModal.errorRecordingInterrupted') })
        void handOver()
      }
      try {
        recorder = startSegmentedRecorder({
          stream,
          mimeType: pickRecorderMimeType(),
          segmentMs: LIMITS.partMs,
          maxSegmentBytes: LIMITS.partBytes,
          filenamePrefix: 'meeting-part',
          extensionForMimeType: audioFileExtensionForMime,
          onFile(file, durationMs) {
            parts.push({ file, durationMs })
            change({ parts: parts.length, bytes: state.get().bytes + file.size })
            const full = state.get().phase === 'recording' && fullness(state.get())
            if (!full) return
            change({ message: full })
            recorder?.stop()
          },
          onComplete: finish,
          onTooLarge: () => change({ message: text('meetingModal.errorFinalPartTooLarge') }),
          onError() {
            release()
            change({ phase: 'idle', message: state.get().message ?? text('meetingModal.errorRecordingInterrupted') })
          },
        })
      } catch {
        release()
        return fail('meetingModal.errorRecordingInterrupted')
      }
      endLive = listen(stream, startedAt)
      change({ phase: 'recording' })
    },
    /** Ends the recording; its last part still comes, and belongs to it. */
    stop() {
      isWanted = true
      endLive()
      change({ phase: 'finalizing' })
      recorder?.stop()
    },
    /** Hands over once more what could not be handed over. */
    retry() {
      change({ message: null })
      void handOver()
    },
    /** Throws all of it away. */
    discard() {
      isOver = true
      recorder?.abort()
      release()
      parts = []
    },
  }
}
export type MeetingRecording = ReturnType<typeof createMeetingRecording>
