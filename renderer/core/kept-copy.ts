import { readLocalDraft, writeLocalDraft } from './local-drafts.ts'
import type { Kept } from './working-copy.ts'

/** Keeps a working copy in the browser's storage: `session` is the window's own, `local` outlives it. */
export function keptIn<Text, Revision extends string | number>(
  area: 'local' | 'session',
  name: string,
  isText: (value: unknown) => value is Text,
) {
  const key = `quillon.draft.${name}` as const
  const isKept = (value: unknown): value is Kept<Text, Revision> => {
    const { text, base, sent } = (value ?? {}) as Partial<Kept<Text, Revision>>
    return isText(text) && base !== undefined && isText(base.text) && Array.isArray(sent)
  }
  const store = (kept: Kept<Text, Revision> | null) =>
    area === 'local' ? writeLocalDraft('local', key, kept) : writeLocalDraft('session', key, kept)
  return {
    read: () => (area === 'local' ? readLocalDraft('local', key, isKept) : readLocalDraft('session', key, isKept)),
    write(kept: Kept<Text, Revision> | null) {
      // Where there is little room, the words come first.
      if (!store(kept) && kept) store({ ...kept, sent: [] })
    },
  }
}
