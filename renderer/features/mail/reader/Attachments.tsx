/*
 * Lists the files of a message and lets people open, download or import them as documents. The
 * hook holds the state of the work and talks to the API; the component draws rows from it and
 * calls back into it. The hook is called once for a thread and its result handed to the list of
 * each message, so the progress is shared among them. Once a file has a document, its row opens
 * that document and no longer offers the import.
 */
import { Download, FileText, FolderPlus } from 'lucide-react'
import { useState } from 'react'
import type { MailAttachment, MailThread } from '../../../api/mail-records.ts'
import {
  downloadMailAttachment,
  downloadMailDocumentAttachment,
  importMailAttachmentAsDocument,
  listMailThreadAttachments,
} from '../../../api/mail.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { formatByteSize } from '../../../ui/preview/file.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { ThreadDetail } from '../data/thread.ts'
import { isFiledHere } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { useWords } from '../view/words.tsx'

/** Downloads files of a thread one at a time, and makes documents of them. */
export function useAttachments(thread: MailThread, changeAttachment: ThreadDetail['changeAttachment']) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const words = useWords()
  // The id of the file being fetched, or '' when none is. It serves as a lock and also tells a row
  // whether to show the spinner.
  const [downloadingId, setDownloadingId] = useState('')
  // Kept apart from the download, so one import and one download may run side by side.
  const [importingId, setImportingId] = useState('')
  return {
    downloadingId,
    importingId,
    isHere: isFiledHere(thread, projectId),
    async download({ id, name, documentId }: MailAttachment) {
      // A second click does nothing while a download runs, whichever file it is for.
      if (downloadingId) return
      setDownloadingId(id)
      words.clear()
      try {
        // A file that has become a document is fetched by its document id; another one is found by
        // its thread and its own id.
        if (documentId) await downloadMailDocumentAttachment(orgSlug, wsSlug, documentId, name)
        else await downloadMailAttachment(orgSlug, wsSlug, thread.id, id, name)
      } catch (failure) {
        words.fail(failure, 'mail.attachmentDownloadError')
      }
      // Comes after the catch, so a failed download frees the lock too. Otherwise the later clicks
      // would be ignored.
      setDownloadingId('')
    },
    async importFile({ id, name }: MailAttachment) {
      if (importingId) return
      setImportingId(id)
      words.clear()
      try {
        const at = [orgSlug, wsSlug, thread.id] as const
        // The key holds workspace, thread, file and project, so the same file imported into
        // another project counts as separate work. Both ways to a result, creating and listing,
        // give the same shape: `id` is the document and `of` the attachment it came from.
        const made = await makeOnce<{ id: string; of: string }>(
          ['document of a mail', ...at, id, projectId],
          async () => ({ id: (await importMailAttachmentAsDocument(...at, id, projectId)).documentId, of: id }),
          {
            // Only a file without a document offers this.
            known: [],
            // Reads the thread's attachments afresh and turns those with a document into such
            // pairs; files without one are dropped by the empty array.
            list: async () =>
              (await listMailThreadAttachments(...at)).flatMap((file) =>
                file.documentId ? { id: file.documentId, of: file.id } : [],
              ),
            // Compares the attachment and not the name, as two files of a thread may be called the
            // same.
            isIt: ({ of }) => of === id,
          },
        )
        // Hands the document's id to the thread's data. With a `documentId` in its file, a row
        // shows the badge in place of the import button.
        changeAttachment(id, { documentId: made.id })
        words.setNotice(t('mail.attachmentImported', { name }))
      } catch (failure) {
        words.fail(failure, 'mail.attachmentImportError')
      }
      setImportingId('')
    },
  }
}

interface Props {
  files: readonly MailAttachment[]
  /**
   * The result of one `useAttachments` call for the thread these files belong to; its download and
   * import use that thread's id.
   */
  work: ReturnType<typeof useAttachments>
}

export function Attachments({ files, work }: Props) {
  const t = useText()
  const place = useMailPlace()
  // Importing needs a thread filed under this project. Where it is not, and some file still lacks
  // a document, a hint above the rows says so instead of the button.
  const { downloadingId, importingId, isHere } = work
  return (
    <div className="@container mt-4 grid gap-2">
      {!isHere && place.mayImport && files.some(({ documentId }) => !documentId) && (
        <p className="text-xs text-muted">{t('mail.linkBeforeImport')}</p>
      )}
      {files.map((file) => {
        const { id, name, size, documentId } = file
        return (
          <div key={id} className="flex min-h-10 flex-wrap items-center gap-x-2 rounded-lg border border-line pr-1.5">
            <button
              type="button"
              title={t(documentId ? 'mail.openAttachment' : 'mail.downloadAttachment', { name })}
              onClick={() => (documentId ? place.openDocument(documentId) : void work.download(file))}
              className="flex min-h-10 min-w-0 flex-1 basis-40 items-center gap-2.5 rounded-lg px-3 text-left hover:bg-hover"
            >
              <FileText size={14} aria-hidden className="shrink-0 text-faint" />
              <span className="truncate font-medium">{name}</span>
              <span className="shrink-0 text-xs text-muted tabular-nums">{formatByteSize(size)}</span>
            </button>
            {documentId && <Badge variant="success">{t('mail.inDocuments')}</Badge>}
            {!documentId && isHere && place.mayImport && (
              <Button
                variant="ghost"
                size="sm"
                aria-busy={importingId === id}
                title={t('mail.addToDocuments')}
                onClick={() => void work.importFile(file)}
              >
                {importingId === id ? <Spinner /> : <FolderPlus size={14} aria-hidden />}
                <span className="@max-md:sr-only">
                  {t(importingId === id ? 'mail.importingAttachment' : 'mail.addToDocuments')}
                </span>
              </Button>
            )}
            <IconButton
              size="sm"
              icon={downloadingId === id ? <Spinner /> : <Download />}
              label={t('mail.downloadAttachment', { name })}
              aria-busy={downloadingId === id}
              onClick={() => void work.download(file)}
            />
          </div>
        )
      })}
    </div>
  )
}
