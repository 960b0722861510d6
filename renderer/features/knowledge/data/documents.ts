import { useQuery } from '@tanstack/react-query'
import { useRef } from 'react'
import {
  getDocument,
  listAllDocuments,
  listProjectDocuments,
  mergeDocumentRecord,
  type Document,
} from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { text, useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'

/** Whose documents are listed: those of a project, or all that the person sees in the workspace. */
export interface Place {
  orgSlug: string
  wsSlug: string
  projectId?: string | undefined
}

interface News {
  type: string
  id: string
  action: 'created' | 'updated' | 'deleted'
}

/** More news at once are read with the whole list. */
const MOST_SINGLE = 8
const SETTLED_MS = 250

const merged = (all: readonly Document[], update: Document) =>
  all.map((document) => (document.id === update.id ? mergeDocumentRecord(document, update) : document))

/** The documents of a place: in the cloud's order, those made here first. */
export function useDocuments({ orgSlug, wsSlug, projectId }: Place, workspaceId: string | undefined) {
  const t = useText()
  const { addNotification } = useNotifications()
  const queryKey = ['documents', orgSlug, wsSlug, projectId ?? 'all']
  const { data, isError, isPending, isFetching } = useQuery({
    queryKey,
    async queryFn({ signal }) {
      try {
        return await (projectId ? listProjectDocuments(orgSlug, wsSlug, projectId) : listAllDocuments(orgSlug, wsSlug))
      } catch (failure) {
        if (!signal.aborted) addNotification({ type: 'error', message: text('knowledge.error.loadFailed') })
        throw failure
      }
    },
  })
  const list = useLiveList<Document[]>(queryKey)

  const remove = (id: string) => list.change((all) => all.filter((document) => document.id !== id))
  /** Reads one document again that somebody has changed: the whole library would be too much for each. */
  const readAgain = async (id: string) => {
    let stored: Document
    try {
      stored = await getDocument(orgSlug, wsSlug, id)
    } catch {
      return list.refresh()
    }
    // It may have moved to another project.
    if (stored.archivedAt || (projectId && stored.projectId !== projectId)) return remove(id)
    list.change(
      (all) => {
        const known = all.find((document) => document.id === id)
        if (!known) return [stored, ...all]
        // An own change may have been answered meanwhile.
        return known.updatedAt > stored.updatedAt ? all : merged(all, stored)
      },
      { isWhole: true },
    )
  }
  const changed = useRef(new Set<string>())
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hear = ({ type, id, action }: News) => {
    if (type !== 'document') return
    if (action === 'deleted') return remove(id)
    changed.current.add(id)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => {
      const ids = [...changed.current]
      changed.current.clear()
      // Nobody sees it: the list is read once when the window is seen again.
      if (document.hidden || ids.length > MOST_SINGLE) return list.refresh()
      for (const one of ids) void readAgain(one)
    }, SETTLED_MS)
  }
  useRooms('scope', { cockpit: workspaceId }, { on: { 'cockpit:update': hear }, onMissed: list.refresh })

  return {
    documents: data ?? [],
    isLoaded: data !== undefined,
    isLoading: isPending,
    /** What the address names may still come. */
    isFetching,
    error: isError ? t('knowledge.error.loadFailed') : null,
    reload: list.reload,
    add: (documents: readonly Document[]) =>
      list.change((all) => [...documents, ...all.filter(({ id }) => !documents.some((added) => added.id === id))]),
    merge(document: Document) {
      list.change((all) => merged(all, document), { isWhole: true })
      return document
    },
    remove,
  }
}
export type Documents = ReturnType<typeof useDocuments>
