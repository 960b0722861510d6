import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import type { FolderDeleteRequest } from './useFolders.ts'

const FolderDeleteCount = ({ label, value }: { label: string; value: number }) => (
  <div className="grid justify-items-center gap-0.5 rounded-lg border border-line px-2 py-2.5 text-center">
    <span className="text-lg leading-6 font-semibold tabular-nums">{value}</span>
    <span className="text-xs leading-4 text-muted">{label}</span>
  </div>
)

interface Props {
  /** It is open while there is one. */
  request: FolderDeleteRequest | null
  acting: boolean
  error: string | null
  onClose(): void
  /** Each is offered only where it is given. */
  onArchive: (() => void) | undefined
  onDelete: (() => void) | undefined
}

/** Asks whether a folder is to be put aside or to go for good, and says what goes with it. */
export function FolderDeleteDialog({ request, acting, error, onClose, onArchive, onDelete }: Props) {
  const t = useText()
  /** It stays as it was while it leaves. */
  const [last, setLast] = useState(request)
  if (request && request !== last) setLast(request)
  const { folderCount = 1, documentCount = 0, cardLinkCount = 0 } = (request ?? last)?.preview ?? {}
  return (
    <Modal isOpen={request !== null} size="sm" title={t('docSidebar.deleteFolderTitle')} onClose={onClose}>
      <div className="grid grid-cols-1 gap-4">
        <p className="text-muted">
          <strong className="font-semibold wrap-anywhere text-ink">{(request ?? last)?.folder.name}</strong>
          <br />
          {t('docSidebar.deleteFolderDialog')}
        </p>
        <div className="grid grid-cols-3 gap-2">
          <FolderDeleteCount label={t('docSidebar.subfolders')} value={Math.max(0, folderCount - 1)} />
          <FolderDeleteCount label={t('docSidebar.documents')} value={documentCount} />
          <FolderDeleteCount label={t('docSidebar.cardLinks')} value={cardLinkCount} />
        </div>
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        <div className="grid grid-cols-1 gap-2">
          {onArchive && (
            <Button variant="secondary" disabled={acting} onClick={onArchive}>
              {t('docSidebar.archiveFolderCascade')}
            </Button>
          )}
          {onDelete && (
            <Button variant="danger" disabled={acting} onClick={onDelete}>
              {t('docSidebar.deleteFolderHard')}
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
