import { useEffect, useState } from 'react'
import type { CopyState } from '../../core/working-copy.ts'

/** What a screen shows of its saving; `fading` is the end of `saved`. */
export type SaveStatus = 'idle' | 'saving' | 'saved' | 'fading' | 'error'

const SHOWN_SAVED = 1600
const FADING = 400

/** What is said of a text that saves itself: that it is saved, only for a while. */
export function useSaveStatus(state: CopyState): SaveStatus {
  const [before, setBefore] = useState(state)
  const [ending, setEnding] = useState<SaveStatus>('idle')
  if (before !== state) {
    setBefore(state)
    setEnding(before === 'sending' && state === 'same' ? 'saved' : 'idle')
  }
  useEffect(() => {
    if (ending === 'idle') return
    const isNew = ending === 'saved'
    const timer = setTimeout(() => setEnding(isNew ? 'fading' : 'idle'), isNew ? SHOWN_SAVED : FADING)
    return () => clearTimeout(timer)
  }, [ending])
  return state === 'sending' ? 'saving' : state === 'failed' || state === 'gone' ? 'error' : ending
}
