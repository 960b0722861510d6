import { useEffect, useEffectEvent } from 'react'
import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'

/** A text that was typed and is not stored yet, with the stored text that it started from. */
export interface UnsavedText {
  text: string
  base: string
}

const nameOf = (key: string) => `quillon.draft.${key}` as const

const isUnsavedText = (value: unknown): value is UnsavedText => {
  const { text, base } = (value ?? {}) as Partial<UnsavedText>
  return typeof text === 'string' && typeof base === 'string'
}

/** Outlives a reload of the window, and waits for its writer after a sign-out. */
export const keepUnsavedText = (key: string, unsaved: UnsavedText | null) =>
  void writeLocalDraft('session', nameOf(key), unsaved)

/** What was left unsaved under this key, for the screen that now shows its record again. */
export const readUnsavedText = (key: string) => readLocalDraft('session', nameOf(key), isUnsavedText)

/** Keeps what a form has when it goes away, with its screen or with the whole window; null where nobody would miss it. */
export function useKeptOnLeave(key: string | undefined, unsaved: () => UnsavedText | null) {
  const keep = useEffectEvent(() => key && keepUnsavedText(key, unsaved()))
  useEffect(() => {
    const leave = () => void keep()
    window.addEventListener('pagehide', leave)
    return () => {
      window.removeEventListener('pagehide', leave)
      leave()
    }
  }, [])
}
