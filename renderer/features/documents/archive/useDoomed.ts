import { useState } from 'react'
import type { Document } from '../../../api/documents.ts'

/** Puts a document away; it tells whether that worked, and says what went wrong. */
type PutAway = (document: Document, tell: (refusal: string | null) => void) => Promise<boolean>

/** The document that somebody means to put away. What goes wrong is said in the dialog, where it can be tried again. */
export function useDoomed() {
  const [doomed, setDoomed] = useState<Document | null>(null)
  const [acting, setActing] = useState(false)
  const [error, setError] = useState<string | null>(null)
  return {
    doomed,
    askAbout(document: Document) {
      setError(null)
      setDoomed(document)
    },
    question: {
      acting,
      error,
      onClose() {
        if (!acting) setDoomed(null)
      },
    },
    async act(putAway: PutAway) {
      if (!doomed || acting) return
      setActing(true)
      if (await putAway(doomed, setError)) setDoomed(null)
      setActing(false)
    },
  }
}
