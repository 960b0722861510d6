import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'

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
export default function DocumentArchiveOrDeleteDialog({ request, acting, error, onClose, ...actions }: Props) {
  const { onArchive, onDelete } = actions
  const t = useText()
  /** It stays as it was while it leaves. */
  const [last, setLast] = useState(request)
  if (request && request !== last) setLast(request)
  return (
    <Modal isOpen={request !== null} size="sm" title={t('documents.deleteDocumentTitle')} onClose={onClose}>
      <div className="grid grid-cols-1 gap-4">
        <p className="wrap-anywhere text-muted">
          {t('documents.deleteDocumentMessage', { title: (request ?? last)?.title ?? '' })}
        </p>
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        <div className="grid grid-cols-1 gap-2">
          {onArchive && (
            <Button variant="secondary" disabled={acting} onClick={onArchive}>
              {t('common.archive')}
            </Button>
          )}
          {onDelete && (
            <Button variant="danger" disabled={acting} onClick={onDelete}>
              {t('documents.deletePermanently')}
            </Button>
          )}
          <Button variant="ghost" disabled={acting} onClick={onClose}>
            {t('common.cancel')}
          </Button>
        </div>
      </div>
    </Modal>
  )
}
