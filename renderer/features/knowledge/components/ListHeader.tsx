/*
 * Draws the bar above a document list: the title and its count, a button for the archive and, for
 * those who may create, buttons for importing files and for a new document. It keeps no state: the
 * running import or creation is read from `actions`, while the archive and the menu are steered by
 * the parent through props. Chosen files go straight to `actions.importFiles`; the other buttons
 * just call back.
 */
import { Archive, BookOpen, Plus, Upload } from 'lucide-react'
import { useRef, type RefObject } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FileInput } from '../../../ui/FileInput.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { DOCUMENT_IMPORT_ACCEPT, type DocumentActions } from '../../documents/public.ts'

interface Props {
  title: string
  /**
   * At 0 no number is drawn. The comparison `count > 0` matters there, since React would print the
   * 0 of a bare `count &&`.
   */
  count: number
  isArchiveShown: boolean
  onArchive(): void
  mayCreate: boolean
  actions: DocumentActions
  /**
   * Handed to the button for new documents, which is not rendered without `mayCreate`, so readers
   * have to reckon with null.
   */
  newRef: RefObject<HTMLButtonElement | null>
  isMenuOpen: boolean
  onNew(): void
}

export function ListHeader({
  title,
  count,
  isArchiveShown,
  onArchive,
  mayCreate,
  actions,
  newRef,
  isMenuOpen,
  onNew,
}: Props) {
  const t = useText()
  // The upload button opens the file dialog by clicking this field.
  const field = useRef<HTMLInputElement>(null)
  // Each flag disables just its own button, so a document can be created during an import.
  const { isImporting, isCreating } = actions
  return (
    <header className="flex min-h-14 shrink-0 flex-wrap items-center gap-1 border-b border-line py-2 pr-3 pl-4">
      <div className="flex min-w-0 flex-1 basis-34 items-center">
        <BookOpen size={16} aria-hidden className="mr-2.5 shrink-0 text-muted" />
        <h1 className="truncate text-base leading-5 font-semibold">{title}</h1>
        {count > 0 && <span className="ml-2 text-xs text-faint tabular-nums">{count}</span>}
      </div>
      <div className="ml-auto flex shrink-0 gap-1">
        <IconButton
          icon={<Archive />}
          label={t('knowledge.showArchive')}
          tooltip={t('documents.archive.title')}
          tooltipPosition="bottom"
          selected={isArchiveShown}
          onClick={onArchive}
        />
        {mayCreate && (
          <>
            <IconButton
              icon={<Upload className={isImporting ? 'animate-pulse' : ''} />}
              label={t('documents.importAction')}
              tooltipPosition="bottom"
              disabled={isImporting}
              onClick={() => field.current?.click()}
            />
            <FileInput
              ref={field}
              multiple
              accept={DOCUMENT_IMPORT_ACCEPT}
              onFiles={(files) => void actions.importFiles(files)}
            />
            <IconButton
              ref={newRef}
              variant="primary"
              icon={isCreating ? <Spinner /> : <Plus />}
              label={t('knowledge.newDoc')}
              tooltipPosition="bottom"
              aria-haspopup="menu"
              aria-expanded={isMenuOpen}
              disabled={isCreating}
              onClick={onNew}
            />
          </>
        )}
      </div>
    </header>
  )
}
