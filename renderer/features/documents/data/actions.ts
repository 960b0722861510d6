/*
 * Carries out what a person does with documents: creating, importing, archiving, restoring,
 * deleting and approving. The work runs inside `attempt`, which clears the last complaint and
 * turns a failure into a message and false, so callers have nothing to catch. Whatever makes a
 * document also passes through `once`, which matches a lost answer against the documents known
 * before. Successful results go into the library first, and only then is a new document selected.
 */
import { useRef, useState } from 'react'
import {
  archiveDocument,
  createDocument,
  deleteDocumentPermanently,
  importDocumentFile,
  reviewDocument,
  unarchiveDocument,
  type Document,
  type DocumentContextType,
} from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { expectField, expectNothing } from '../../../ui/behaviour/expect-field.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { isImageFile, readImportFiles } from '../import/files.ts'
import { beginTitle } from '../view/title-draft.ts'
import { importSummaryMessage, runDocumentImport, type DocumentImportFailure } from '../import/run.ts'
import type { DocumentLibrary } from './library.ts'

interface Options {
  orgSlug: string
  wsSlug: string
  library: DocumentLibrary
  /** Where what is made here comes to lie; nothing can be made without. */
  place: { contextType: DocumentContextType; contextId: string; folderId?: string | null } | undefined
  select(id: string): void
  /** Says what went wrong, until the next attempt, which says null. */
  complain(message: string | null): void
  /** Says what an import left out. */
  tellLeftOut(message: string): void
  /** Takes the pictures of an import elsewhere. Without it they can't be imported. */
  pictures?: { upload(file: File): Promise<unknown>; onUploaded(isAll: boolean): void }
}

/** What people do with the documents of a place. */
export function useDocumentActions({ orgSlug, wsSlug, library, place, select, complain, ...options }: Options) {
  const { tellLeftOut, pictures } = options
  const t = useText()
  const { addNotification } = useNotifications()
  const [isCreating, setCreating] = useState(false)
  const [isImporting, setImporting] = useState(false)
  const { isBusy: isApproving, during } = useBusyIds()

  /** False when it failed. A dialog that stands over the page hears by itself what went wrong. */
  const attempt = async (work: () => Promise<unknown>, fallback: TextKey, tell = complain) => {
    tell(null)
    try {
      await work()
      return true
    } catch (failure) {
      tell(safeErrorMessage(failure, text(fallback)))
      return false
    }
  }
  /** An import lists what it has made only at its end. */
  const made = useRef<Document[]>([])
  /** The whole library is megabytes: it is read only where the list may be old, and once for all files of an import. */
  const known = library.isLive ? library.documents : undefined
  /** An answer that got lost may have made it already. */
  const once = async (before: typeof known, what: readonly unknown[], title: string, make: () => Promise<Document>) => {
    // `made.current` is spread at each call, so it holds the files made so far. Without it, the
    // second of two files named README.md could be matched to the document of the first. When
    // `before` is undefined, `known` stays undefined too, which is different from an empty list.
    const document = await makeOnce([...what, title, orgSlug, wsSlug, place], make, {
      known: before && [...before, ...made.current],
      // Asks the cloud and not the list on screen, which may not show the document yet.
      list: async () => (await library.read()).documents,
      isIt: (one) => one.title === title,
    })
    // Must follow the await: only a document that was really made may count as known for the next
    // file.
    made.current.push(document)
    return document
  }

  const restore = (document: Document) =>
    attempt(async () => {
      // Archiving took the document off the list, so the list is read again before the selection
      // names it.
      await sendAgainIfLost(() => unarchiveDocument(orgSlug, wsSlug, document.id))
      await library.reload()
      select(document.id)
    }, 'documents.unarchiveError')

  const uploadAll = async (files: readonly File[]) => {
    const failures: DocumentImportFailure[] = []
    // One failed picture doesn't stop the rest. Its name and message are kept for the summary, and
    // the number of failures later tells how many pictures arrived.
    for (const file of files)
      try {
        // oxlint-disable-next-line no-await-in-loop -- in their order
        await pictures?.upload(file)
      } catch (failure) {
        failures.push({
          fileName: file.name,
          message: safeErrorMessage(failure, text('api.documents.importFileError')),
        })
      }
    return failures
  }
  const importAll = async (files: readonly File[]) => {
    if (!place) return
    const images = pictures ? files.filter(isImageFile) : []
    // Without `pictures` no file is set apart as an image, so images go on to `readImportFiles`
    // with the rest.
    const { items, skipped, truncated } = await readImportFiles(files.filter((file) => !images.includes(file)))
    // Has to happen before anything is sent: a list read later could hold documents of this very
    // import and pass them off as old ones. An import of pictures alone skips the read. If the
    // read fails, `attempt` reports it and no file has been sent.
    const before = known ?? (items.length ? (await library.read()).documents : [])
    const failedImages = await uploadAll(images)
    const { created, failures } = await runDocumentImport(
      items,
      {
        // The length stands for the content in the key: 'One' and 'The other' under the same title
        // give 3 and 9, so they count as two different attempts.
        text: (draft) =>
          once(before, ['import', draft.content.length], draft.title, () =>
            createDocument(orgSlug, wsSlug, { ...draft, ...place }),
          ),
        // Here the file isn't read as text, so size and modification time set files of the same
        // name apart.
        source: (file) =>
          once(before, ['import', file.size, file.lastModified], file.name, () =>
            importDocumentFile(orgSlug, wsSlug, file, { ...place, folderId: place.folderId ?? undefined }),
          ),
      },
      (failure) => safeErrorMessage(failure, text('api.documents.importFileError')),
    )
    const summary = importSummaryMessage(t, { skipped, failures: [...failedImages, ...failures], truncated })
    const uploaded = images.length - failedImages.length
    const [first] = created
    // Only an import that achieved nothing is a complaint. Of three pictures with one failure, two
    // were uploaded, so the same summary goes to `tellLeftOut` further down instead.
    if (!first && !uploaded) return complain(summary ?? t('documents.importFailed'))
    if (first) {
      library.add(created)
      select(first.id)
      addNotification({ type: 'success', message: t('documents.importedCount', { count: created.length }) })
    }
    // The argument is true when no document was made, that is, when pictures are all this import
    // brought.
    if (uploaded) pictures?.onUploaded(!first)
    if (summary) tellLeftOut(summary)
  }

  return {
    isCreating,
    isImporting,
    isApproving,
    async create(docType: string, title: string) {
      if (isCreating || !place) return
      // Comes before the request goes out. `expectNothing` below is its counterpart for the case
      // that no document was made.
      expectField()
      setCreating(true)
      const isMade = await attempt(async () => {
        const fields = { title, content: '', contentFormat: 'tiptap_json', docType, ...place } as const
        // `known` is handed on as it is, undefined while the list may be old. Unlike an import,
        // creating one document reads no library up front.
        const document = await once(known, ['document', docType], title, () => createDocument(orgSlug, wsSlug, fields))
        beginTitle(document)
        library.add([document])
        select(document.id)
      }, 'documents.createError')
      if (!isMade) expectNothing()
      setCreating(false)
    },
    async importFiles(files: readonly File[]) {
      if (isImporting || !place || !files.length) return
      setImporting(true)
      await attempt(() => importAll(files), 'documents.importFailed')
      // Reached after a failure too, because `attempt` catches what `importAll` throws. Without
      // that the flag would stay set and block further imports.
      setImporting(false)
    },
    archive: (document: Document, tell?: typeof complain) =>
      attempt(
        async () => {
          // The request is passed as a function so that `takeAway` can mark the id as leaving
          // before it is sent. News of this archiving is then not counted as a document lost to
          // somebody else.
          await library.takeAway(document.id, () => archiveDocument(orgSlug, wsSlug, document.id))
          // Undo is offered outside any dialog, so `restore` reports its failures to the page's
          // `complain` and not to `tell`.
          addNotification({
            type: 'success',
            message: t('documents.archivedNotice', { title: document.title || t('documents.untitled') }),
            action: { label: t('common.undo'), onAction: () => void restore(document) },
          })
        },
        'documents.archiveError',
        tell,
      ),
    remove: (document: Document, tell?: typeof complain) =>
      attempt(
        async () => {
          await library.takeAway(document.id, () => deleteDocumentPermanently(orgSlug, wsSlug, document.id))
          addNotification({ type: 'success', message: t('documents.deletedNotice') })
        },
        'documents.deleteError',
        tell,
      ),
    approve: ({ id }: Document) =>
      attempt(async () => {
        // The id is busy while the request runs. `merge` ignores the answer if the listed document
        // already has a later `updatedAt`.
        library.merge(await during(id, () => sendAgainIfLost(() => reviewDocument(orgSlug, wsSlug, id, 'approved'))))
        addNotification({ type: 'success', message: t('documents.reviewApprovedSuccess') })
      }, 'documents.reviewFailed'),
  }
}
export type DocumentActions = ReturnType<typeof useDocumentActions>
