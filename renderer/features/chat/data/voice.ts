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

/** What is being said. */
interface Listening {
  /** Where it began, and where the words belong. */
  conversationId: string
  stream: MediaStream
  recorder?: SegmentedRecorder
  /** Takes the words at its end; without it they stay in the draft. */
  command?: Command | undefined
}

interface Recording extends Pick<Listening, 'conversationId' | 'command'> {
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
  let listening: Listening | undefined
  let isOpening = false
  let isOver = false
  /** What could not be written down: the next press tries again. */
  let unheard: Recording | undefined

  const fail = (message: string, of: string) => state.set({ ...IDLE, state: 'error', message, of })
  const close = ({ stream }: Pick<Listening, 'stream'>) => {
    for (const track of stream.getTracks()) track.stop()
    listening = undefined
  }
  /** Ends what is being said: with a command it is sent, else it can be read over first. */
  const end = (command?: Command) => {
    if (listening) listening.command = command
    listening?.recorder?.stop()
  }

  async function write(recording: Recording) {
    const { conversationId, files, known, command } = recording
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
      if (command && !isOver) {
        state.set({ ...IDLE, state: 'sending', of: conversationId })
        await command(conversationId, readDraft(scope).text.trim(), voice)
      }
      state.set(IDLE)
    } catch (error) {
      // What is tried again later is read over first.
      unheard = known.size < files.length ? { ...recording, command: undefined } : undefined
      fail(safeErrorMessage(error, text('appChat.voiceErrorGeneric')), conversationId)
    }
  }

  function record(stream: MediaStream, conversationId: string) {
    const own: Listening = { conversationId, stream }
    listening = own
    const done = (files: File[]) => {
      close(own)
      if (files.length) void write({ conversationId, command: own.command, files, known: new Map() })
      else fail(text('appChat.voiceErrorEmpty'), conversationId)
    }
    own.recorder = startSegmentedRecorder({
      stream,
      mimeType: pickRecorderMimeType(),
      filenamePrefix: `voice-command-${Date.now()}`,
      extensionForMimeType: audioFileExtensionForMime,
      onComplete: done,
      onError() {
        close(own)
        fail(text('appChat.voiceErrorGeneric'), conversationId)
      },
    })
    state.set({ ...IDLE, state: 'recording', stream, of: conversationId })
  }

  return {
    state,
    /** Begins to listen, ends it, or tries once more to write down what was said. */
    async toggle(conversationId: string) {
      const now = state.get().state
      if (now === 'recording') return end()
      if (isOpening || now === 'transcribing' || now === 'sending') return
      if (unheard) return write(unheard)
      isOpening = true
      try {
        const opened = await navigator.mediaDevices.getUserMedia({ audio: true })
        if (isOver) close({ stream: opened })
        else record(opened, conversationId)
      } catch {
        if (listening) close(listening)
        fail(text('appChat.voiceErrorPermission'), conversationId)
      }
      isOpening = false
    },
    /** What went wrong has been read. */
    closeMessage() {
      if (state.get().state === 'error') state.set(IDLE)
    },
    /** Ends the recording and sends it, with what stands in the draft. */
    sendNow: end,
    /** Lets go of the microphone when the chat leaves the screen; the words still go into their draft. */
    open() {
      isOver = false
      return () => {
        isOver = true
        listening?.recorder?.stop()
      }
    },
  }
}
