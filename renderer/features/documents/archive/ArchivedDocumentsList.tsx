/*
 * Lists archived folders and documents, and lets the person restore them or delete documents for
 * good. The query fills a cached list, which is flattened into rows. Restoring and deleting both
 * go through attempt, which allows one change at a time, runs it, takes the affected rows out of
 * the cached list and keeps the message of a failure. Deleting first passes through the doomed
 * state, which opens the confirmation dialog; restoring starts at once and informs the parent only
 * when it worked.
 */
import { useQuery } from '@tanstack/react-query'
import { Archive, FileText, Folder } from 'lucide-react'
import { useState } from 'react'
import { getDocumentFolderDeletePreview, unarchiveDocumentFolder } from '../../../api/document-folders.ts'
import {
  deleteDocumentPermanently,
  getDocument,
  listArchivedDocuments,
  unarchiveDocument,
  type Document,
  type DocumentContextType,
} from '../../../api/documents.ts'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { ArchivedItemRow } from './ArchivedItemRow.tsx'

/**
 * Taken from the API call's result, so the cached list and the query can't drift apart in shape.
 */
type Library = Awaited<ReturnType<typeof listArchivedDocuments>>

interface Item {
  kind: 'document' | 'folder'
  id: string
  title: string
  archivedAt: string | null | undefined
  isManaged: boolean
}

interface Props {
  orgSlug: string
  wsSlug: string
  /** Without it, everything that the workspace has archived. */
  context?: { contextType?: DocumentContextType; contextId?: string; includeScopes?: boolean }
  onRestored?: (item: { kind: 'document' | 'folder'; id: string }) => void
}

const DATE = { day: 'numeric', month: 'short', year: 'numeric' } as const

/** What was put aside: restored from here, or deleted for good. */
export default function ArchivedDocumentsList({ orgSlug, wsSlug, context = {}, onRestored }: Props) {
  const t = useText()
  // Without a current workspace there are no permissions, so the rows offer neither restoring nor
  // deleting.
  const permissions = useOptionalOrgWorkspace()?.currentWorkspace?.myPermissions ?? []
  const { contextType, contextId, includeScopes } = context
  // A context counts only when type and id are both given; one alone is ignored and the whole
  // workspace is listed. includeScopes is passed on only when true, so false and undefined lead to
  // the same query key.
  const asked = contextType && contextId ? { contextType, contextId, ...(includeScopes && { includeScopes }) } : {}
  // The query and the live list must use the same key, or changes made here would miss the list on
  // screen.
  const queryKey = ['archived-documents', orgSlug, wsSlug, asked]
  const { data, error, isFetching } = useQuery({
    queryKey,
    queryFn: () => listArchivedDocuments(orgSlug, wsSlug, asked),
  })
  const list = useLiveList<Library>(queryKey)
  const [busyId, setBusyId] = useState<string | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  const [doomed, setDoomed] = useState<Item | null>(null)

  // Resolves to true when the work succeeded, and to false when it failed or another change was
  // still going on. Failures of the work end up in the failure state and aren't thrown, so callers
  // need only look at the result.
  const attempt = async (
    { id, kind }: Pick<Item, 'id' | 'kind'>,
    work: () => Promise<unknown>,
    fallback: TextKey,
    /** What isn't archived any more may have been deleted for good. */
    find?: () => Promise<unknown>,
  ) => {
    if (busyId) return false
    setBusyId(id)
    setFailure(null)
    let isDone = true
    try {
      const read = newestIn(list, () => listArchivedDocuments(orgSlug, wsSlug, asked))
      // The last callback reads the archive afresh and joins folders and documents into one array.
      // When find rejects, so does the callback, which keeps a deleted item from passing as a
      // restored one.
      await removeOnce(id, work, async () => {
        const left = Object.values(await read()).flat()
        await find?.()
        return left
      })
    } catch (problem) {
      isDone = false
      setFailure(safeErrorMessage(problem, t(fallback)))
    }
    if (isDone) {
      // What lies in a restored folder lives again, and must not be deleted from here.
      const isGone = (row: Pick<Document, 'id' | 'folderPath'>) =>
        row.id === id || row.folderPath?.some((folder) => folder.id === id)
      // For a restored folder f1, a document whose folderPath holds f1 at any depth leaves the
      // list as well. Folders are matched by their own id only.
      list.change((all) => ({
        folders: all.folders.filter((folder) => folder.id !== id),
        documents: all.documents.filter((document) => !isGone(document)),
      }))
      // The reload brings the rest of the list up to date after a folder was restored. Its failure
      // is ignored, since the restore itself has already succeeded.
      if (kind === 'folder') await list.reload().catch(() => {})
    }
    // Released only after the reload, so the buttons of all rows stay disabled until then.
    setBusyId(null)
    return isDone
  }
  // Documents and folders use different endpoints. The last argument looks the item up after the
  // restore; for a folder the delete preview serves as that lookup and deletes nothing.
  const restore = async (item: Item) => {
    const { kind, id } = item
    const isDocument = kind === 'document'
    const isRestored = await attempt(
      item,
      () => (isDocument ? unarchiveDocument : unarchiveDocumentFolder)(orgSlug, wsSlug, id),
      isDocument ? 'documents.unarchiveError' : 'documents.unarchiveFolderError',
      () => (isDocument ? getDocument : getDocumentFolderDeletePreview)(orgSlug, wsSlug, id),
    )
    if (isRestored) onRestored?.({ kind, id })
  }
  const remove = async (item: Item) => {
    // No lookup is passed, because here the item is meant to be gone. The dialog closes after a
    // failure too, and the message then stands above the list.
    await attempt(item, () => deleteDocumentPermanently(orgSlug, wsSlug, item.id), 'documents.deleteError')
    setDoomed(null)
  }

  // Partial lets folders and documents share this function. Only an explicit manager role counts
  // as managed, so a row without a role gets no buttons.
  const itemOf = (kind: Item['kind'], title: string, { id, archivedAt, effectiveRole }: Partial<Document>): Item => ({
    kind,
    id: id!,
    archivedAt,
    title: title || t('documents.untitled'),
    isManaged: effectiveRole === 'manager',
  })
  // Folders come before documents. The value stays undefined until data arrives, which sets
  // loading or failed apart from an empty archive.
  const items = data && [
    ...data.folders.map((folder) => itemOf('folder', folder.name, folder)),
    ...data.documents.map((document) => itemOf('document', document.title, document)),
  ]
  // Rows that are already there stay visible even when a later fetch fails. Loading and failure
  // show only while there is no data at all.
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <ScreenHeader
        level={2}
        icon={<Archive aria-hidden />}
        title={t('documents.archive.title')}
        detail={t('documents.archive.description')}
      />
      {failure && (
        <Callout tone="error" role="alert" className="mx-4 mt-3">
          {failure}
        </Callout>
      )}
      {items?.length ? (
        <div className="min-h-0 flex-1">
          <List
            label={t('documents.archive.title')}
            place={`archived documents ${orgSlug}/${wsSlug} ${contextId ?? ''}`}
            rows={items}
            nameOf={({ title }) => title}
            rowHeight={52}
          >
            {(item) => {
              const { kind, title, archivedAt, isManaged } = item
              // Folders can only be restored here. A document needs both the manager role and the
              // workspace permission to be deleted.
              const mayDelete = kind === 'document' && isManaged && permissions.includes('document.delete')
              return (
                <ArchivedItemRow
                  icon={kind === 'folder' ? <Folder size={14} aria-hidden /> : <FileText size={14} aria-hidden />}
                  title={title}
                  meta={archivedAt ? t('documents.archive.archivedOn', { date: formatDate(archivedAt, DATE) }) : ''}
                  busy={busyId !== null}
                  onRestore={
                    isManaged && permissions.includes('document.archive') ? () => void restore(item) : undefined
                  }
                  onDelete={mayDelete ? () => setDoomed(item) : undefined}
                />
              )
            }}
          </List>
        </div>
      ) : items ? (
        <PaneEmpty
          icon={<Archive aria-hidden />}
          title={t('documents.archive.empty')}
          description={t('documents.archive.emptyDescription')}
        />
      ) : isFetching ? (
        <PaneLoading rows={3} />
      ) : (
        <PaneFailed title={safeErrorMessage(error, t('documents.archive.loadError'))} onRetry={list.reload} />
      )}
      <ConfirmDialog
        isOpen={doomed !== null}
        danger
        title={t('documents.deleteDocumentTitle')}
        message={t('documents.archive.deleteMessage', { title: doomed?.title ?? '' })}
        confirmLabel={t('documents.deletePermanently')}
        confirmDisabled={busyId !== null}
        onConfirm={() => doomed && remove(doomed)}
        onCancel={() => {
          // Cancelling does nothing during a change, so the dialog stays until the deletion has
          // ended.
          if (!busyId) setDoomed(null)
        }}
      />
    </div>
  )
}
