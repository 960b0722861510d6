import { useState } from 'react'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

export interface Words {
  name: string
  description: string
}
const isWords = (value: unknown): value is Words => {
  const { name, description } = (value ?? {}) as Partial<Words>
  return typeof name === 'string' && typeof description === 'string'
}

/** What was written into a dialog that made nothing yet: the next opening begins with it, also after a reload. */
export function useKeptWords(place: string) {
  const key = `quillon.draft.new-project:${place}` as const
  const [words, setWords] = useState(() => readLocalDraft('session', key, isWords))
  /** For every letter: the open dialog has it already. */
  const keep = (next: Words | null) => {
    const isBlank = !next?.name.trim() && !next?.description.trim()
    writeLocalDraft('session', key, isBlank ? null : { name: next!.name, description: next!.description })
  }
  return {
    words,
    keep,
    leave(next: Words | null) {
      keep(next)
      setWords(next)
    },
  }
}
