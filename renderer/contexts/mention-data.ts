import { useEffect, useState } from 'react'
import type { DocumentFolder } from '../api/document-folders.ts'
import type { Document } from '../api/documents.ts'
import { useText } from '../core/i18n.ts'
import { useStore } from '../core/store.ts'
import type { PlacesSnapshot } from './document-location.ts'
import { toMentionData } from './mentions/label.ts'
import type { MentionPlace } from './mentions/read.ts'
import { createMentionReader } from './mentions/reader.ts'
import type { MentionData, MentionSource } from './mentions/types.ts'

export type { MentionData, MentionSource } from './mentions/types.ts'

interface Options extends Partial<MentionPlace> {
  enabled?: boolean
  /** Those of a screen that has them anyway. */
  documents?: Document[] | undefined
  folders?: DocumentFolder[] | undefined
  /** Names the organization and the workspace that documents belong to. */
  orgSnapshot?: PlacesSnapshot | null
}

const EMPTY: MentionData = {}

/** Thousands of documents take a moment to be put into words: that waits until somebody looks. */
function lazily<Rest extends object>(rest: Rest, make: () => MentionData) {
  let made: MentionData | undefined
  return {
    ...rest,
    get data() {
      return (made ??= make())
    },
  }
}

/** What references in a text can name. It is read when somebody first needs it, the own project before the others. */
export function useReferenceMentionData({ enabled = true, documents, folders, orgSnapshot, ...options }: Options) {
  const t = useText()
  const { orgSlug = '', wsSlug = '', mode = 'global', contextId } = options
  const projectId = options.projectId ?? (mode === 'project' ? contextId : undefined)
  const hasDocuments = documents !== undefined
  const key = [orgSlug, wsSlug, mode, contextId, projectId, hasDocuments].join('\n')
  const create = () => ({
    key,
    ...createMentionReader({ orgSlug, wsSlug, mode, contextId, projectId }, hasDocuments),
  })
  const [kept, setReader] = useState(create)
  const reader = kept.key === key ? kept : create()
  if (reader !== kept) setReader(reader)
  useEffect(() => {
    reader.wake()
    return reader.end
  }, [reader])

  const { read, loading, error } = useStore(reader.state)
  const dataOf = (known: typeof read) =>
    toMentionData(documents ? { ...known, documents, folders: folders ?? [] } : known, orgSnapshot ?? {}, t)

  const load: MentionSource['load'] = async (trigger, isEnough) => {
    if (!enabled) return EMPTY
    const now = () => dataOf(reader.state.get().read)
    if (isEnough?.(now())) return now()
    const { isDone, stop } = reader.load(trigger)
    if (!isEnough) return isDone.then(now)
    return new Promise((resolve) => {
      const finish = () => {
        stop()
        leave()
        resolve(now())
      }
      const leave = reader.state.subscribe(() => {
        if (isEnough(now())) finish()
      })
      void isDone.then(finish)
    })
  }
  return lazily({ loading, error, refresh: () => reader.refresh(), load }, () => (enabled ? dataOf(read) : EMPTY))
}
