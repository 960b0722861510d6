/*
 * Carries out what people do with documents: create, import, archive, restore, delete and approve.
 * The work runs inside `attempt`, which clears the last error, and on a failure stores the new one
 * and shows it as a notification. The API is called first and the local library changed only after
 * it has answered, so a failed request leaves the list as it was. New and restored documents are
 * then selected.
 */
import { useState } from 'react'
import {
  archiveDocument,
  createDocument,
  deleteDocumentPermanently,
  importDocumentFile,
  reviewDocument,
  unarchiveDocument,
  type Document,
} from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { importSummaryMessage, readImportFiles, runDocumentImport } from '../../documents/public.ts'
import type { Documents, Place } from './documents.ts'

interface Options extends Place {
  /**
   * While this is undefined and there is no `projectId`, there is no place to put anything, and
   * `create` and `importFiles` return without doing anything.
   */
  workspaceId: string | undefined
  library: Documents
  select(id: string): void
}

/** What people do with the documents of a place. A failure is said, and stays to be read. */
export function useDocumentActions({ orgSlug, wsSlug, projectId, workspaceId, library, select }: Options) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [error, setError] = useState<string | null>(null)
  const [isCreating, setCreating] = useState(false)
  const [isImporting, setImporting] = useState(false)
  const { isBusy: isApproving, during } = useBusyIds()

  const tell = (type: 'success' | 'info' | 'error', message: string) => addNotification({ type, message })
  const fail = (message: string) => {
    setError(message)
    tell('error', message)
  }
  /** False when it failed. */
  const attempt = async (work: () => Promise<void>, fallback: TextKey) => {
    setError(null)
    try {
      await work()
      return true
    } catch (failure) {
      fail(safeErrorMessage(failure, text(fallback)))
      // The failure is not thrown on, so the lines after an awaited `attempt` still run, such as
      // those that reset the busy flags.
      return false
    }
  }
  /** Where what is made here comes to lie. */
  const place = projectId
    ? { contextType: 'project' as const, contextId: projectId }
    : workspaceId && { contextType: 'workspace' as const, contextId: workspaceId }
  const titleOf = (document: Document) => document.title || t('knowledge.untitled')

  // Serves the undo of `archive`. That took the document out of the library, so the list is read
  // again before the document is selected.
  const restore = (document: Document) =>
    attempt(async () => {
      await unarchiveDocument(orgSlug, wsSlug, document.id)
      await library.reload()
      select(document.id)
    }, 'documents.unarchiveError')

  const importFiles = async (files: readonly File[]) => {
    if (isImporting || !place || !files.length) return
    setImporting(true)
    await attempt(async () => {
      const { items, skipped, truncated } = await readImportFiles(files)
      const { created, failures } = await runDocumentImport(
        items,
        {
          // `place` is spread last, so it wins over any context that the draft brings along.
          text: (draft) => createDocument(orgSlug, wsSlug, { ...draft, ...place }),
          source: (file) => importDocumentFile(orgSlug, wsSlug, file, place),
        },
        (failure) => safeErrorMessage(failure, t('api.documents.importFileError')),
      )
      const summary = importSummaryMessage(t, { skipped, failures, truncated })
      const [first] = created
      // Nothing was created: the summary of what went wrong becomes the error, or a general text
      // if there is none. Library and selection stay as they are.
      if (!first) return fail(summary ?? t('documents.importFailed'))
      // If two of three files succeed, both are added, the first is selected and the success
      // message counts 2. A summary, where there is one, follows as a message of its own.
      library.add(created)
      select(first.id)
      tell('success', t('documents.importedCount', { count: created.length }))
      if (summary) tell('info', summary)
    }, 'documents.importFailed')
    setImporting(false)
  }

  return {
    error,
    isCreating,
    isImporting,
    isApproving,
    async create(docType: string) {
      if (isCreating || !place) return
      setCreating(true)
      await attempt(async () => {
        const document = await createDocument(orgSlug, wsSlug, {
          title: t('knowledge.untitled'),
          content: '',
          contentFormat: 'tiptap_json',
          docType,
          ...place,
        })
        // Added before it is selected, so that the selection finds the id in the list.
        library.add([document])
        select(document.id)
      }, 'knowledge.error.createFailed')
      setCreating(false)
    },
    importFiles,
    archive: (document: Document) =>
      attempt(async () => {
        await archiveDocument(orgSlug, wsSlug, document.id)
        library.remove(document.id)
        // Calls `addNotification` directly because `tell` has no way to pass the undo action.
        addNotification({
          type: 'success',
          message: t('documents.archivedNotice', { title: titleOf(document) }),
          action: { label: t('common.undo'), onAction: () => void restore(document) },
        })
      }, 'knowledge.error.archiveFailed'),
    remove: (document: Document) =>
      attempt(async () => {
        await deleteDocumentPermanently(orgSlug, wsSlug, document.id)
        library.remove(document.id)
        tell('success', t('knowledge.notification.deleted'))
      }, 'knowledge.error.deleteFailed'),
    approve: ({ id }: Document) =>
      attempt(async () => {
        // The answer is merged into the entry with the same id. `merge` adds nothing, so a
        // document that has left the list meanwhile does not come back.
        library.merge(await during(id, () => reviewDocument(orgSlug, wsSlug, id, 'approved')))
        tell('success', t('documents.reviewApprovedSuccess'))
      }, 'documents.reviewFailed'),
  }
}
/**
 * Follows what the hook returns, so a new action needs no second declaration.
 */
export type DocumentActions = ReturnType<typeof useDocumentActions>
