import { useText } from '../../../core/i18n.ts'
import { ArchiveOrDeleteModal } from './ArchiveOrDeleteModal.tsx'

interface Props {
  /** The document that it asks about; it is open while there is one. */
  request: { title: string } | null
  acting: boolean
  error?: string | null
  onClose(): void
  /** Each is offered only where it is given. */
  onArchive?: (() => void) | undefined
  onDelete?: (() => void) | undefined
}

/** Asks whether a document is to be put aside or to go for good. */
export default function DocumentArchiveOrDeleteDialog({ onArchive, onDelete, ...question }: Props) {
  const t = useText()
  return (
    <ArchiveOrDeleteModal
      {...question}
      onArchive={onArchive}
      onDelete={onDelete}
      title={t('documents.deleteDocumentTitle')}
      archiveLabel={t('common.archive')}
      deleteLabel={t('documents.deletePermanently')}
    >
      {({ title }) => <p className="wrap-anywhere text-muted">{t('documents.deleteDocumentMessage', { title })}</p>}
    </ArchiveOrDeleteModal>
  )
}
