/*
 * Asks whether the documents of something being deleted are archived or deleted for good, and says
 * how many documents and folders there are. Both answers take the same path: the buttons are
 * disabled, the caller's action is awaited, and the dialog asks to be closed only when it
 * succeeded. A failure goes to the caller as a message and leaves the dialog open for another
 * answer.
 */
import { FileWarning } from 'lucide-react'
import { useState } from 'react'
import { safeErrorMessage } from '../../core/errors.ts'
import { text, useText } from '../../core/i18n.ts'
import { RichText } from '../../ui/RichText.tsx'
import { Button } from '../../ui/Button.tsx'
import { Modal } from '../../ui/Modal.tsx'

/** What is still there, in words: only the kinds that there are. */
export function docDeleteItemsText(documentCount: number, folderCount: number) {
  const documents = text('docDelete.items.documents', { count: documentCount })
  const folders = text('docDelete.items.folders', { count: folderCount })
  if (documentCount > 0 && folderCount > 0) return text('docDelete.items.both', { documents, folders })
  // With 0 documents and 2 folders this gives '2 folders'. When both counts are zero, the
  // documents text is used with a count of 0.
  return folderCount > 0 ? folders : documents
}

interface Props {
  isOpen: boolean
  onClose(): void
  documentCount: number
  folderCount?: number
  /** The name of what is being deleted. */
  contextLabel: string
  onArchive(): Promise<void>
  onDelete(): Promise<void>
  onError(message: string): void
}

/** Asks what becomes of the documents of something that is being deleted. */
export function DocumentDeleteDialog({ isOpen, onClose, documentCount, folderCount = 0, ...dialog }: Props) {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  // A rejected action is caught in here, which is why the click handlers can drop the promise.
  const run = async (action: () => Promise<void>) => {
    setBusy(true)
    try {
      await action()
      onClose()
    } catch (error) {
      dialog.onError(safeErrorMessage(error, text('common.error')))
    }
    // Reached after success and failure alike. Otherwise a dialog that stays open after a failure
    // would keep its buttons disabled.
    setBusy(false)
  }
  const items = docDeleteItemsText(documentCount, folderCount)
  return (
    <Modal isOpen={isOpen} onClose={onClose} title={t('docDelete.title')} size="sm">
      <div className="flex gap-3 rounded-lg bg-warning/12 p-3">
        <FileWarning size={18} aria-hidden className="mt-px shrink-0 text-warning" />
        <p className="min-w-0 wrap-anywhere">
          <RichText text="docDelete.message" values={{ context: dialog.contextLabel, items }} />
        </p>
      </div>
      <div className="mt-4 grid gap-2">
        <Button variant="secondary" disabled={isBusy} onClick={() => void run(dialog.onArchive)}>
          {t('docDelete.archiveDocs')}
        </Button>
        <Button variant="danger" disabled={isBusy} onClick={() => void run(dialog.onDelete)}>
          {t('docDelete.deletePermanently')}
        </Button>
        <Button variant="ghost" disabled={isBusy} onClick={onClose}>
          {t('common.cancel')}
        </Button>
      </div>
    </Modal>
  )
}
