import { useState } from 'react'
import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'

const nameOf = (key: string) => `quillon.draft.${key}` as const
const read = (key: string) => readLocalDraft('session', nameOf(key), (value) => typeof value === 'string') ?? ''

/** A text that is not sent yet. It outlives a reload of the window, until the person signs out. */
export function useSessionDraft(key: string) {
  const [draft, setDraft] = useState({ key, text: read(key) })
  // Another record's draft is another text.
  const shown = draft.key === key ? draft : { key, text: read(key) }
  if (shown !== draft) setDraft(shown)
  const change = (text: string) => {
    writeLocalDraft('session', nameOf(key), text || null)
    setDraft({ key, text })
  }
  /** The cloud has taken it: forgets what was sent, but not what was typed since. */
  const taken = (sent: string) => {
    if (read(key) === sent) writeLocalDraft('session', nameOf(key), null)
    setDraft((now) => (now.key === key && now.text === sent ? { key, text: '' } : now))
  }
  return [shown.text, change, taken] as const
}
