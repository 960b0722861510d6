import { useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'

interface Props<Request> {
  /** What it asks about; it is open while there is something. */
  request: Request | null
  title: string
  archiveLabel: string
  deleteLabel: string
  acting: boolean
  error?: string | null | undefined
  onClose(): void
  /** Each is offered only where it is given. */
  onArchive: (() => void) | undefined
  onDelete: (() => void) | undefined
  /** What would go. */
  children(request: Request): ReactNode
}

/** Asks whether something is to be put aside or to go for good. */
export function ArchiveOrDeleteModal<Request>({ request, title, acting, error, onClose, ...rest }: Props<Request>) {
  const { archiveLabel, deleteLabel, onArchive, onDelete, children } = rest
  const t = useText()
  /** It stays as it was while it leaves. */
  const [last, setLast] = useState(request)
  if (request !== null && request !== last) setLast(request)
  const shown = request ?? last
  return (
    <Modal isOpen={request !== null} size="sm" title={title} onClose={onClose}>
      <div className="grid gap-4">
        {shown !== null && children(shown)}
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        <div className="grid gap-2">
          {onArchive && (
            <Button variant="secondary" disabled={acting} onClick={onArchive}>
              {archiveLabel}
            </Button>
          )}
          {onDelete && (
            <Button variant="danger" disabled={acting} onClick={onDelete}>
              {deleteLabel}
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
