import { useEffect, useState } from 'react'
import { readLocalDraft, writeLocalDraft } from '../../core/local-drafts.ts'

const nameOf = (key: string) => `quillon.draft.${key}` as const
const read = (key: string) => readLocalDraft('session', nameOf(key), (value) => typeof value === 'string') ?? ''

type Taken = (key: string, sent: string) => void
/** Whoever shows a draft, also one that was closed while it was sent and opened again. */
const fields = new Set<Taken>()

/** A text that is not sent yet. It outlives a reload of the window, and waits for its writer after a sign-out. */
export function useSessionDraft(key: string) {
  const [draft, setDraft] = useState({ key, text: read(key) })
  // Another record's draft is another text.
  const shown = draft.key === key ? draft : { key, text: read(key) }
  if (shown !== draft) setDraft(shown)
  useEffect(() => {
    const take: Taken = (of, sent) =>
      setDraft((now) => (now.key === of && now.text === sent ? { key: of, text: '' } : now))
    fields.add(take)
    return () => void fields.delete(take)
  }, [])
  const change = (text: string) => {
    writeLocalDraft('session', nameOf(key), text || null)
    setDraft({ key, text })
  }
  /** The cloud has taken it: forgets what was sent, but not what was typed since. */
  const taken = (sent: string) => {
    if (read(key) === sent) writeLocalDraft('session', nameOf(key), null)
    for (const take of fields) take(key, sent)
  }
  return [shown.text, change, taken] as const
}
