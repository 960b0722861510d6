/*
 * Makes, moves, restores, archives and deletes the folders of a project, and keeps the state of
 * the question that precedes a removal. The server is asked through the API, and the list is
 * brought up to date through the given library. Removal takes two steps: askToDelete loads a
 * preview and stores it as doomed, and remove then acts on what is stored. Failures of a removal
 * land in error, those of moving, restoring and previewing go to complain, and create hands its
 * own to the caller.
 */
import { useState } from 'react'
import {
  createDocumentFolder,
  deleteDocumentFolder,
  getDocumentFolderDeletePreview,
  unarchiveDocumentFolder,
  type DocumentFolder,
} from '../../../api/document-folders.ts'
import { moveDocument } from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { removeOnce, sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import type { DocumentLibrary } from '../data/library.ts'
import { isFolder, type ExplorerEntry } from '../data/shelf.ts'

export interface FolderDeleteRequest {
  folder: DocumentFolder
  preview: Partial<Awaited<ReturnType<typeof getDocumentFolderDeletePreview>>>
}

interface Options {
  orgSlug: string
  wsSlug: string
  projectId: string
  library: DocumentLibrary
  complain(message: string | null): void
  onGone(folder: DocumentFolder): void
}

/** What people do with the folders of a project, and how things get from one into another. */
export function useFolders({ orgSlug, wsSlug, projectId, library, complain, onGone }: Options) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [doomed, setDoomed] = useState<FolderDeleteRequest | null>(null)
  const [isActing, setActing] = useState(false)
  const [error, setError] = useState<string | null>(null)

  // Clears the last complaint, runs the work and turns a failure into a new complaint. The promise
  // it returns fulfils either way, so callers need not catch anything.
  const attempt = async (work: () => Promise<unknown>, fallback: TextKey) => {
    complain(null)
    try {
      await work()
    } catch (failure) {
      complain(safeErrorMessage(failure, text(fallback)))
    }
  }
  const restore = ({ id }: DocumentFolder) =>
    attempt(async () => {
      // The list is reloaded only after the unarchiving has succeeded; a failure skips the reload
      // and ends as a complaint.
      await sendAgainIfLost(() => unarchiveDocumentFolder(orgSlug, wsSlug, id))
      await library.reload()
    }, 'documents.unarchiveFolderError')

  /** A folder belongs to the same board as the one in which it lies. */
  const placeBelow = (parentId: string | null) => {
    // A null parent matches no folder, and neither does an id that the library doesn't hold: both
    // fall back to the project itself.
    const { contextType, contextId } = library.folders.find(({ id }) => id === parentId) ?? {
      contextType: 'project' as const,
      contextId: projectId,
    }
    return { contextType, contextId }
  }

  return {
    /** The folder about which is asked whether it goes, and what would go with it. */
    doomed,
    isActing,
    error,
    /** What makes a folder; rejects when it could not. */
    create: (name: string, parentId: string | null) =>
      makeOnce(
        ['folder', orgSlug, wsSlug, projectId, parentId, name],
        async () =>
          library.putFolder(await createDocumentFolder(orgSlug, wsSlug, { ...placeBelow(parentId), name, parentId })),
        {
          known: library.isLive ? library.folders : undefined,
          // Reads the list afresh, whereas known is what the library already holds, and that is
          // passed only while the library is live.
          list: async () => (await library.read()).folders,
          // A folder at the top may carry no parentId at all, so undefined is evened out to null
          // before it is compared.
          isIt: (folder) => folder.name === name && (folder.parentId ?? null) === parentId,
        },
      ),
    // With null as the target, the entry ends up in no folder. Folders and documents take
    // different ways through the library, but share one complaint.
    move: (entry: ExplorerEntry, into: string | null) =>
      attempt(
        () =>
          isFolder(entry)
            ? library.moveFolder(entry.id, into)
            : library.attempt(entry.id, { folderId: into }, () =>
                moveDocument(orgSlug, wsSlug, entry.id, { folderId: into }),
              ),
        'documents.updateFailed',
      ),
    /** Says first what would go. */
    askToDelete: (folder: DocumentFolder) =>
      attempt(async () => {
        // The question appears only once the preview is there. If loading it fails, doomed stays
        // as it was.
        const preview = await getDocumentFolderDeletePreview(orgSlug, wsSlug, folder.id)
        // An error left from an earlier removal must not show up under the new question.
        setError(null)
        setDoomed({ folder, preview })
      }, 'documents.folderDeleteError'),
    keep: () => setDoomed(null),
    async remove(how: 'archive' | 'delete') {
      // Without a pending question there is nothing to remove, and a second press during a removal
      // does nothing.
      if (!doomed || isActing) return
      const { folder } = doomed
      setActing(true)
      setError(null)
      try {
        // Both ways send the same cascading request and differ only in hard, which is false for
        // archiving.
        await removeOnce(
          folder.id,
          () => deleteDocumentFolder(orgSlug, wsSlug, folder.id, { cascade: true, hard: how === 'delete' }),
          async () => (await library.read()).folders,
        )
        await library.reload()
        // Reached only when removal and reload have both succeeded. After a failure doomed stays
        // set, so the question remains open with the error beside it.
        onGone(folder)
        setDoomed(null)
        if (how === 'archive')
          addNotification({
            type: 'success',
            message: t('documents.folderArchivedNotice', { name: folder.name }),
            action: { label: t('common.undo'), onAction: () => void restore(folder) },
          })
      } catch (failure) {
        setError(safeErrorMessage(failure, t('documents.folderDeleteError')))
      }
      setActing(false)
    },
  }
}
