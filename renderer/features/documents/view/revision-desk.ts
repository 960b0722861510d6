import type { Document } from '../../../api/documents.ts'
import { DocumentContentConflictError } from '../../../api/errors.ts'
import { createStore } from '../../../core/store.ts'

interface Standing {
  /** The revision on which the text rests. */
  base: number
  /** Somebody else has saved a newer one. Nothing is saved until the person has chosen. */
  isContested: boolean
}

interface Cloud {
  send(content: string, baseContentRevision: number): Promise<Document>
  read(): Promise<Document>
}

/** Saves the text of a document only over the revision that its writer has seen. */
export function createRevisionDesk(first: number) {
  const standing = createStore<Standing>({ base: first, isContested: false })
  const settle = (base: number) => standing.set({ base, isContested: false })
  return {
    standing,
    async save(content: string, { send, read }: Cloud) {
      const { base, isContested } = standing.get()
      if (isContested) throw new DocumentContentConflictError(null, null)
      try {
        settle((await send(content, base)).contentRevision)
      } catch (error) {
        if (!(error instanceof DocumentContentConflictError)) throw error
        // An answer that got lost: the newer text is this one.
        const stored = await read().catch(() => null)
        if (stored?.content === content) return settle(stored.contentRevision)
        standing.set({ base, isContested: true })
        throw error
      }
    },
    /** The next save may replace this revision. */
    settle,
  }
}
