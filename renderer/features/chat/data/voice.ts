import { transcribeChatAudio } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import {
  audioFileExtensionForMime,
  pickRecorderMimeType,
  startSegmentedRecorder,
  type SegmentedRecorder,
} from '../../../ui/voice/recorder.ts'
import {
  appendTranscriptLine,
  joinSegmentTranscriptions,
  type SegmentTranscription,
} from '../../../ui/voice/transcription.ts'
import type { ChatPlace, ComposerVoice, VoiceNote } from '../contract.ts'
import { changeDraft, draftScope, readDraft } from './drafts.ts'

export interface VoiceState extends Pick<ComposerVoice, 'state' | 'message' | 'stream'> {
  /** The conversation in which somebody began to speak: the words belong there, wherever they go meanwhile. */
  of: string
}

interface Recording {
  /** Where it began, and where the words belong. */
  conversationId: string
  files: File[]
  /** What is written down already. */
  known: Map<File, SegmentTranscription>
}

const IDLE: VoiceState = { state: 'idle', message: null, stream: null, of: '' }

export const canRecord = () =>
  // oxlint-disable-next-line typescript/no-unnecessary-condition -- absent on an insecure page
  typeof MediaRecorder !== 'undefined' && Boolean(navigator.mediaDevices?.getUserMedia)

/** Sends the whole text of a conversation's draft to an agent. */
type Command = (conversationId: string, words: string, note: VoiceNote) => Promise<void>

/** Listens to somebody and has it written down: into the draft in which they began, or sent at once as a command. */
export function createVoice(place: ChatPlace) {
  const state = createStore<VoiceState>(IDLE)
  let recorder: SegmentedRecorder | undefined
  let stream: MediaStream | undefined
  let command: Command | undefined
  let isOpening = false
  let isOver = false
  /** What could not be written down: the next press tries again. */
  let unheard: Recording | undefined

  const fail = (message: string, of: string) => state.set({ ...IDLE, state: 'error', message, of })
  const closeMicrophone = () => {
    for (const track of stream?.getTracks() ?? []) track.stop()
    stream = undefined
    recorder = undefined
  }

  async function write(recording: Recording) {
    const { conversationId, files, known } = recording
    const send = command
    command = undefined
    unheard = undefined
    state.set({ ...IDLE, state: 'transcribing', of: conversationId })
    const transcribe = (file: File) => transcribeChatAudio(place.orgSlug, place.wsSlug, file)
    try {
      const heard = await joinSegmentTranscriptions(files, transcribe, known)
      if (!heard.text.trim()) return fail(text('appChat.voiceErrorEmpty'), conversationId)
      const scope = draftScope(place, conversationId)
      const draft = readDraft(scope)
      const voice = { model: heard.model, durationMs: (draft.voice?.durationMs ?? 0) + heard.durationMs }
      // It stands in the draft first: whatever happens next, the words are there.
      changeDraft(scope, { text: appendTranscriptLine(draft.text, heard.text), voice })
      if (send && !isOver) {
        state.set({ ...IDLE, state: 'sending', of: conversationId })
        await send(conversationId, readDraft(scope).text.trim(), voice)
      }
      state.set(IDLE)
    } catch (error) {
      unheard = known.size < files.length ? recording : undefined
      fail(safeErrorMessage(error, text('appChat.voiceErrorGeneric')), conversationId)
    }
  }

  function record(opened: MediaStream, conversationId: string) {
    stream = opened
    const done = (files: File[]) => {
      closeMicrophone()
      if (files.length) void write({ conversationId, files, known: new Map() })
      else fail(text('appChat.voiceErrorEmpty'), conversationId)
    }
    recorder = startSegmentedRecorder({
      stream: opened,
      mimeType: pickRecorderMimeType(),
      filenamePrefix: `voice-command-${Date.now()}`,
      extensionForMimeType: audioFileExtensionForMime,
      onComplete: done,
      onError() {
        closeMicrophone()
        fail(text('appChat.voiceErrorGeneric'), conversationId)
      },
    })
    state.set({ ...IDLE, state: 'recording', stream: opened, of: conversationId })
  }

  return {
    state,
    /** Begins to listen, ends it, or tries once more to write down what was said. */
    async toggle(conversationId: string) {
      const now = state.get().state
      if (now === 'recording') return recorder?.stop()
      if (isOpening || now === 'transcribing' || now === 'sending') return
      if (unheard) return write(unheard)
      isOpening = true
      try {
        const opened = await navigator.mediaDevices.getUserMedia({ audio: true })
        if (isOver) for (const track of opened.getTracks()) track.stop()
        else record(opened, conversationId)
      } catch {
        closeMicrophone()
        fail(text('appChat.voiceErrorPermission'), conversationId)
      }
      isOpening = false
    },
    /** What went wrong has been read. */
    closeMessage() {
      if (state.get().state === 'error') state.set(IDLE)
    },
    /** Ends the recording and sends it, with what stands in the draft. */
    sendNow(by: Command) {
      command = by
      recorder?.stop()
    },
    /** Lets go of the microphone when the chat leaves the screen; the words still go into their draft. */
    open() {
      isOver = false
      return () => {
        isOver = true
        recorder?.stop()
      }
    },
  }
}
