const FORMATS = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4', 'audio/ogg;codecs=opus']

/** The format to record in; empty to leave it to the browser. */
export const pickRecorderMimeType = () =>
  typeof MediaRecorder === 'undefined' ? '' : (FORMATS.find((type) => MediaRecorder.isTypeSupported(type)) ?? '')

export function audioFileExtensionForMime(type: string) {
  if (type.includes('mp4')) return '.m4a'
  if (type.includes('ogg')) return '.ogg'
  if (type.includes('mpeg') || type.includes('mp3')) return '.mp3'
  return type.includes('wav') ? '.wav' : '.webm'
}

interface RecorderOptions {
  stream: MediaStream
  mimeType?: string
  audioBitsPerSecond?: number
  segmentMs?: number
  maxSegmentBytes?: number
  filenamePrefix: string
  extensionForMimeType(type: string): string
  /** The running recorder, or nothing between two segments. */
  onRecorderChange?(recorder: MediaRecorder | null): void
  /** Takes each file as soon as it is recorded: none is kept for `onComplete` then. */
  onFile?(file: File, durationMs: number): void
  /** Also when the recording broke off, by an unplugged microphone for instance: with what was said until then. */
  onComplete(files: File[]): void
  /** A file was too large to be handed over: the recording ends without it. */
  onTooLarge?(): void
  /** Nothing could be recorded at all. */
  onError(): void
}

export interface SegmentedRecorder {
  /** Ends the recording and hands its files over. */
  stop(): void
  /** Throws the recording away. */
  abort(): void
  getActiveRecorder(): MediaRecorder | null
}

/** Records a stream in files of some minutes each, so that a long recording never becomes one huge file. */
export function startSegmentedRecorder(options: RecorderOptions): SegmentedRecorder {
  const { stream, mimeType = '', audioBitsPerSecond = 48_000, segmentMs = 300_000 } = options
  const { maxSegmentBytes = 23_068_672, filenamePrefix, extensionForMimeType, onRecorderChange = () => {} } = options
  const files: File[] = []
  let count = 0
  let state: 'recording' | 'stopping' | 'over' = 'recording'
  let active: MediaRecorder | null = null
  let timer: ReturnType<typeof setTimeout> | undefined

  const setActive = (recorder: MediaRecorder | null) => {
    active = recorder
    onRecorderChange(recorder)
  }
  const end = (tell: () => void) => {
    if (state === 'over') return
    state = 'over'
    clearTimeout(timer)
    setActive(null)
    tell()
  }
  const complete = () => end(() => options.onComplete(files))
  const fail = () => {
    const running = active
    if (count) complete()
    else end(options.onError)
    if (running?.state === 'recording') running.stop()
  }

  const keep = (recorder: MediaRecorder, data: Blob, startedAt: number) => {
    if (!data.size || state === 'over') return
    if (data.size > maxSegmentBytes) {
      options.onTooLarge?.()
      return fail()
    }
    const type = recorder.mimeType || mimeType || data.type || 'audio/webm'
    const name = `${filenamePrefix}-${++count}${extensionForMimeType(type)}`
    const file = new File([data], name, { type, lastModified: startedAt })
    if (options.onFile) options.onFile(file, Math.max(0, Date.now() - startedAt))
    else files.push(file)
  }

  const startSegment = () => {
    const recorder = new MediaRecorder(stream, { audioBitsPerSecond, ...(mimeType && { mimeType }) })
    const startedAt = Date.now()
    recorder.ondataavailable = ({ data }) => keep(recorder, data, startedAt)
    let isBroken = false
    // What it has heard comes after the error, and then its end.
    recorder.onerror = () => {
      isBroken = true
      if (recorder.state === 'recording') recorder.stop()
    }
    recorder.onstop = () => {
      if (state === 'over') return
      clearTimeout(timer)
      setActive(null)
      if (isBroken) return fail()
      if (state === 'stopping') return complete()
      setTimeout(() => {
        if (state !== 'recording') return
        try {
          startSegment()
        } catch {
          fail()
        }
      })
    }
    recorder.start()
    setActive(recorder)
    timer = setTimeout(() => {
      if (recorder.state === 'recording') recorder.stop()
    }, segmentMs)
  }

  try {
    startSegment()
  } catch {
    throw new Error('MediaRecorder could not start')
  }
  return {
    stop() {
      if (state !== 'recording') return
      state = 'stopping'
      clearTimeout(timer)
      // One that is ending already tells of its end.
      if (active?.state === 'recording') active.stop()
      else if (!active) complete()
    },
    abort() {
      const running = active
      end(() => {})
      if (running?.state === 'recording') running.stop()
    },
    getActiveRecorder: () => active,
  }
}
