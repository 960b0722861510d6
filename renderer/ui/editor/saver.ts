/** What a screen shows of its saving; `fading` is the end of `saved`. */
export type SaveStatus = 'idle' | 'saving' | 'saved' | 'fading' | 'error'

/** Stores a text; a rejected promise means that it is not stored. */
export type SaveText = (content: string, contentFormat: 'tiptap_json') => Promise<unknown>

interface Pending {
  content: string
  save: SaveText
}

const SHOWN_SAVED = 1600
const FADING = 400

interface Handed {
  save: SaveText
  /** How long to wait for a newer text. */
  delay: number
  /** Gets the text while it is not stored, and null as soon as nothing is left to store. */
  keep?: ((content: string | null) => void) | undefined
}

/** Saves the newest text after a pause: one save at a time, in order, and a failed text waits for the next attempt. */
export function createSaver(onStatus: (status: SaveStatus) => void) {
  let status: SaveStatus = 'idle'
  let pending: Pending | null = null
  let keep: Handed['keep']
  let run: Promise<boolean> | null = null
  /** The cloud may hold a text whose save is said to have failed. */
  let isUncertain = false
  let pause: ReturnType<typeof setTimeout> | undefined
  let fade: ReturnType<typeof setTimeout> | undefined
  const show = (next: SaveStatus) => {
    status = next
    onStatus(next)
  }
  const fadeOut = () => {
    clearTimeout(fade)
    fade = setTimeout(() => {
      if (status !== 'saved') return
      show('fading')
      fade = setTimeout(() => {
        if (status === 'fading') show('idle')
      }, FADING)
    }, SHOWN_SAVED)
  }

  async function saveAll() {
    let isAny = false
    while (pending) {
      const current: Pending = pending
      pending = null
      show('saving')
      try {
        // oxlint-disable-next-line no-await-in-loop -- two saves at once could arrive in the wrong order
        await current.save(current.content, 'tiptap_json')
        isAny = true
        isUncertain = false
      } catch {
        isUncertain = true
        pending ??= current
        show('error')
        return false
      }
    }
    if (isAny) {
      keep?.(null)
      show('saved')
      fadeOut()
    }
    return true
  }
  const start = () => {
    run ??= saveAll().finally(() => {
      run = null
    })
    return run
  }
  const drop = () => {
    clearTimeout(pause)
    clearTimeout(fade)
    pending = null
    // A text on its way is kept until it has arrived.
    if (!run) keep?.(null)
  }

  return {
    trigger(content: string, { save, delay, ...handed }: Handed) {
      pending = { content, save }
      keep = handed.keep
      keep?.(content)
      clearTimeout(fade)
      if (status !== 'idle') show('idle')
      clearTimeout(pause)
      pause = setTimeout(() => void start(), delay)
    },
    async flush() {
      clearTimeout(pause)
      if (!pending && !run) return true
      return (await start()) && (pending ? start() : true)
    },
    cancel: drop,
    /** True when it dropped what was waiting: nothing that was sent can stand in the cloud. */
    withdraw() {
      if (run || isUncertain) return false
      drop()
      return true
    },
  }
}
