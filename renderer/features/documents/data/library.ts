import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { moveDocumentFolder, type DocumentFolder } from '../../../api/document-folders.ts'
import {
  filledDocument,
  getDocument,
  getDocumentExplorer,
  listAllDocuments,
  mergeDocumentRecord,
  type Document,
} from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { removeOnce } from '../../../ui/forms/change-once.ts'

/** Whose documents are listed: those of a project with its boards, or all that the person sees in the workspace. */
export interface LibraryPlace {
  orgSlug: string
  wsSlug: string
  projectId?: string | undefined
}

interface Library {
  /** Those of a project only. */
  folders: DocumentFolder[]
  documents: Document[]
}

interface News {
  type: string
  id: string
  action: 'created' | 'updated' | 'deleted'
}

/** More news at once are read with the whole list. */
const MOST_SINGLE = 8
const SETTLED_MS = 250

const NOTHING: Library = { folders: [], documents: [] }

/** Answers overtake one another, and a late one must not show again what somebody has changed since. */
const replaces = <Row extends { id: string; updatedAt: string }>(update: Row, known: Row) =>
  known.id === update.id && !(known.updatedAt > update.updatedAt)

const merged = (all: readonly Document[], update: Document) =>
  all.map((document) => (replaces(update, document) ? mergeDocumentRecord(document, filledDocument(update)) : document))

const changeDocuments = (change: (documents: Document[]) => Document[]) => (all: Library) => ({
  ...all,
  documents: change(all.documents),
})
const changeFolders = (change: (folders: DocumentFolder[]) => DocumentFolder[]) => (all: Library) => ({
  ...all,
  folders: change(all.folders),
})

/** The documents and folders of a place: in the cloud's order, documents made here first. */
export function useDocumentLibrary({ orgSlug, wsSlug, projectId }: LibraryPlace, workspaceId: string | undefined) {
  const t = useText()
  const { addNotification } = useNotifications()
  const queries = useQueryClient()
  const queryKey = ['documents', orgSlug, wsSlug, projectId ?? 'all']
  const read = async (): Promise<Library> =>
    projectId
      ? getDocumentExplorer(orgSlug, wsSlug, 'project', projectId, true)
      : { folders: [], documents: await listAllDocuments(orgSlug, wsSlug) }
  const { data, error, isPending, isFetching, isFetchedAfterMount } = useQuery({
    queryKey,
    // What was seen before is read again once the page hears what changes: thousands of texts are megabytes.
    refetchOnMount: false,
    async queryFn({ signal }) {
      try {
        return await read()
      } catch (failure) {
        // A missing right stands where the documents would be, and what is tried again by itself was told.
        const wasTold = queries.getQueryState(queryKey)?.status === 'error'
        if (!signal.aborted && !wasTold && meaningOf(failure) !== 'refused')
          addNotification({ type: 'error', message: text('documents.loadError') })
        throw failure
      }
    },
  })
  const list = useLiveList<Library>(queryKey)

  const remove = (id: string) => list.change(changeDocuments((all) => all.filter((document) => document.id !== id)))
  /** Those that are just being put away here. */
  const leaving = useRef(new Set<string>())
  const [lost, setLost] = useState<readonly Document[]>([])
  const lose = (id: string) => {
    const shown = queries.getQueryData<Library>(queryKey)?.documents ?? []
    const gone = leaving.current.has(id) ? [] : shown.filter((document) => document.id === id)
    if (gone.length) setLost((all) => [...all, ...gone])
    remove(id)
  }
  /** Reads one document again that somebody has changed: the whole library would be too much for each. */
  const readAgain = async (id: string) => {
    let stored: Document
    try {
      stored = await getDocument(orgSlug, wsSlug, id)
    } catch {
      return list.refresh()
    }
    // It may have moved to another project.
    if (stored.archivedAt || (projectId && stored.projectId !== projectId)) return lose(id)
    list.change(
      changeDocuments((all) => (all.some((known) => known.id === id) ? merged(all, stored) : [stored, ...all])),
      { isWhole: true },
    )
  }
  const changed = useRef(new Set<string>())
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hear = ({ type, id, action }: News) => {
    if (type === 'folder' && projectId) return list.refresh()
    if (type !== 'document') return
    if (action === 'deleted') return lose(id)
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
  const { state } = useRooms(
    'scope',
    { cockpit: workspaceId },
    {
      on: { 'cockpit:update': hear },
      onMissed: list.refresh,
      onState(state) {
        if (state === 'refused' || state === 'unreachable') list.refresh()
      },
    },
  )

  const { documents, folders } = data ?? NOTHING
  return {
    documents,
    folders,
    isLoaded: data !== undefined,
    isLoading: isPending,
    /** What the address names may still come. */
    isFetching: isFetching || !isFetchedAfterMount,
    /** Whatever others make is heard of: it stands in the list. */
    isLive: state === 'joined' && isFetchedAfterMount && !isFetching && !error,
    error: error && safeErrorMessage(error, t('documents.loadError')),
    reload: list.reload,
    /** As the cloud has it now, shown or not. */
    read,
    add(made: readonly Document[]) {
      const added = made.map(filledDocument)
      list.change(
        changeDocuments((all) => [...added, ...all.filter(({ id }) => !added.some((document) => document.id === id))]),
      )
    },
    merge(document: Document) {
      list.change(
        changeDocuments((all) => merged(all, document)),
        { isWhole: true },
      )
      return document
    },
    /** Those that somebody else has archived, deleted or moved elsewhere while they were listed here. */
    lost: lost.filter(({ id }) => !documents.some((document) => document.id === id)),
    /** By this person: nobody has to say that it is gone. */
    takeAway(id: string, work: () => Promise<unknown>) {
      leaving.current.add(id)
      // Somebody else may have put it away once before.
      setLost((all) => all.filter((document) => document.id !== id))
      return removeOnce(id, work, async () => (await read()).documents)
        .then(() => remove(id))
        .finally(() => leaving.current.delete(id))
    },
    /** A change that shows before the cloud has answered. When it fails, only this document is as it was. */
    async attempt(id: string, fields: Partial<Document>, work: () => Promise<Document>) {
      const show = changeDocuments((all) =>
        all.map((document) => (document.id === id ? { ...document, ...fields } : document)),
      )
      const stored = await list.attempt(show, work)
      list.change(
        changeDocuments((all) => merged(all, stored)),
        { isWhole: true },
      )
    },
    putFolder(folder: DocumentFolder) {
      list.change(
        changeFolders((all) =>
          all.some(({ id }) => id === folder.id)
            ? all.map((other) => (replaces(folder, other) ? { ...other, ...folder } : other))
            : [...all, folder],
        ),
      )
      return folder
    },
    /** Into another folder, to the root with null. It shows at once, and goes back when it is refused. */
    moveFolder(id: string, into: string | null) {
      const moved = { parentId: into, parentKey: into ?? 'root' }
      return list.attempt(
        changeFolders((all) => all.map((folder) => (folder.id === id ? { ...folder, ...moved } : folder))),
        () => moveDocumentFolder(orgSlug, wsSlug, id, { parentId: into }),
      )
    },
  }
}
export type DocumentLibrary = ReturnType<typeof useDocumentLibrary>
