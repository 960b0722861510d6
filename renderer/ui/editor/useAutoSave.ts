import { useState } from 'react'
import { createSaver, type SaveStatus, type SaveText } from './saver.ts'
import { keepUnsavedText } from './unsaved-text.ts'

export type { SaveStatus } from './saver.ts'

/** Under which name a text outlives a reload (`readUnsavedText`), and the stored text from which it started. */
interface Draft {
  key: string
  base: string
}

/**
 * Saves a text while it is typed, after a pause of `delay`. Saves never overtake each other. What is still waiting when
 * the screen goes away is saved nevertheless: a screen that must know whether it arrived calls `flush` first.
 */
export function useAutoSave(save: SaveText, delay = 1500, draft?: Draft) {
  const [status, setStatus] = useState<SaveStatus>('idle')
  const [saver] = useState(() => createSaver(setStatus))
  const triggerSave = (content: string) => {
    const keep =
      draft && ((text: string | null) => keepUnsavedText(draft.key, text === null ? null : { text, base: draft.base }))
    saver.trigger(content, { save, delay, keep })
  }
  return {
    status,
    /** Hands over the newest text. */
    triggerSave,
    /** Saves what waits, at once; false when it could not be stored. */
    flush: saver.flush,
    /** Forgets what waits. A save on its way goes on. */
    cancel: saver.cancel,
    /** For a text that is the stored one again: drops what waits, or saves it after what may already be stored. */
    triggerUnchanged(content: string) {
      if (!saver.withdraw()) triggerSave(content)
    },
  }
}
