/*
 * Fills the shared archive-or-delete dialog with the texts for a folder and three counts of what
 * goes with it. The props pass through unchanged, so the dialog gets the request, the busy and
 * error state and both actions directly, and calls the child function with the request to draw the
 * body.
 */
import { useText } from '../../../core/i18n.ts'
import { ArchiveOrDeleteModal } from '../archive/ArchiveOrDeleteModal.tsx'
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
export function FolderDeleteDialog(question: Props) {
  const t = useText()
  return (
    <ArchiveOrDeleteModal
      {...question}
      title={t('docSidebar.deleteFolderTitle')}
      archiveLabel={t('docSidebar.archiveFolderCascade')}
      deleteLabel={t('docSidebar.deleteFolderHard')}
    >
      {({ folder, preview }) => {
        // The defaults stand in while there is no preview, or where it lacks a count. folderCount
        // includes the folder itself, so a preview of 4 shows 3 subfolders and the default 1 shows
        // 0; Math.max keeps a count of 0 from showing as -1.
        const { folderCount = 1, documentCount = 0, cardLinkCount = 0 } = preview ?? {}
        return (
          <>
            <p className="text-muted">
              <strong className="font-semibold wrap-anywhere text-ink">{folder.name}</strong>
              <br />
              {t('docSidebar.deleteFolderDialog')}
            </p>
            <div className="grid grid-cols-3 gap-2">
              <FolderDeleteCount label={t('docSidebar.subfolders')} value={Math.max(0, folderCount - 1)} />
              <FolderDeleteCount label={t('docSidebar.documents')} value={documentCount} />
              <FolderDeleteCount label={t('docSidebar.cardLinks')} value={cardLinkCount} />
            </div>
          </>
        )
      }}
    </ArchiveOrDeleteModal>
  )
}
