/*
 * Lays out the list column: a header for creating and importing, the places, a search field with
 * the view modes, and the entries of the selected location. The location and the open document
 * come from `open` and the data from `library`; the search text and the state of the type menu are
 * held here. Location and search text go through `shelf.listed`, and the result goes to Entries
 * unless a hint, a loading state or a failure takes its place. Header buttons, a drop on the
 * column and the background menu of the list all end in the same `actions`.
 */
import { FolderPlus, LayoutGrid, List, PanelLeftClose, Plus, Table2, Upload } from 'lucide-react'
import { useDeferredValue, useRef, useState, type ReactNode } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { DocTypeMenu } from '../../../ui/document-parts/DocTypes.tsx'
import { FileInput } from '../../../ui/FileInput.tsx'
import { oneStop } from '../../../ui/behaviour/roving.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { DocumentActions } from '../data/actions.ts'
import type { DocumentLibrary } from '../data/library.ts'
import { DropZone } from '../import/DropZone.tsx'
import { DOCUMENT_IMPORT_ACCEPT } from '../import/files.ts'
import { ProjectContextBriefCard } from './ProjectContextBriefCard.tsx'
import { Breadcrumb } from './Breadcrumb.tsx'
import { Entries } from './Entries.tsx'
import type { EntryActions } from './entry-menu.tsx'
import { isMediaOrArchivedLocation, type Shelf } from '../data/shelf.ts'
import { Places } from './Places.tsx'
import type { EntryDrag } from './useEntryDrag.ts'
import type { Open } from './useOpen.ts'
import type { ProjectBrief } from './useProjectBrief.ts'
import { VIEW_MODES, type ExplorerViewMode } from './useSidebarSize.ts'

/**
 * Label key and icon of each view mode. VIEW_MODES decides which segments appear and in what
 * order, and each of its ids is looked up here, so a new mode needs an entry in this table as
 * well.
 */
const VIEWS = {
  list: ['docSidebar.viewModeList', List],
  grid: ['docSidebar.viewModeGrid', LayoutGrid],
  icons: ['docSidebar.viewModeIcons', Table2],
} as const

interface Props {
  /** Names the project. */
  place: string
  library: DocumentLibrary
  shelf: Shelf
  open: Open
  /**
   * Its flags hold back the header: `isImporting` closes the drop zone and disables the upload
   * button, `isCreating` disables the new button and turns its plus into a spinner.
   */
  actions: DocumentActions
  entryActions: EntryActions
  drag: EntryDrag
  mode: ExplorerViewMode
  onMode(mode: ExplorerViewMode): void
  brief: ProjectBrief
  /**
   * May be undefined, and the card is then not marked as current, even when no document is open:
   * two undefined ids would otherwise count as equal.
   */
  briefDocument: Document | undefined
  /**
   * Undefined for who may not refresh the brief.
   */
  onRefreshBrief: (() => void) | undefined
  onNewFolder(): void
  /** Missing where the list has the whole width. */
  onCollapse: (() => void) | undefined
}

/** The documents of a project, where they lie. */
export function DocumentExplorerSidebar({
  place,
  library,
  shelf,
  open,
  actions,
  entryActions,
  drag,
  mode,
  onMode,
  ...props
}: Props) {
  const { brief, briefDocument, onRefreshBrief, onNewFolder, onCollapse } = props
  const t = useText()
  // The input is mounted only for who may create, so the ref can be null; `pickFiles` then does
  // nothing.
  const files = useRef<HTMLInputElement>(null)
  const newButton = useRef<HTMLButtonElement>(null)
  const [isMenuOpen, setMenuOpen] = useState(false)
  // Nothing clears this when the location changes, so a search carries over from one folder to the
  // next. It is lost when the column is folded, since the parent then unmounts this component.
  const [search, setSearch] = useState('')
  /** The letters come first, then the list that they lead to. */
  const query = useDeferredValue(search)
  const { documents, isLoading, error, reload } = library
  const { location } = open
  // Governs every way of adding something here: the drop zone, the header buttons, the background
  // menu and the type menu.
  const mayCreate = entryActions.abilities.create
  const create = (docType: string) => void actions.create(docType, t('documents.untitled'))
  const pickFiles = () => files.current?.click()

  const isList = !isMediaOrArchivedLocation(location)
  // A location is either the id of a folder or the name of a place such as 'all' or 'recent'; the
  // map knows the folders.
  const isInFolder = shelf.byId.has(location)
  // Filters by the deferred query, so for a moment the list can still answer the former search
  // while the field shows the new letters.
  const listed = shelf.listed(location, query)
  // Folders must stay in front: Entries expects them first.
  const entries = [...listed.folders, ...listed.documents]
  /** A drop beside the entries of these would move a document out of its folder unasked. */
  const dropInto = location === 'recent' || location === 'shared' || !isList ? undefined : isInFolder ? location : null
  // Goes by the location alone, not by whether a brief exists: the card stands at each list
  // location that is not a folder, 'recent' and 'shared' included. It also picks the text for an
  // empty list, which then lies beside the card.
  const hasBrief = isList && !isInFolder

  // The order of the cases matters. Media and archive come first because they have no list here,
  // whatever the library is doing. A failure takes the whole space only when there are no
  // documents: with three loaded and an error set, the three stay listed.
  let rows: ReactNode
  if (!isList)
    rows = (
      <p className="px-4 py-3 text-muted">
        {t(location === 'media' ? 'mediaLibrary.sidebarHint' : 'docSidebar.archivedHint')}
      </p>
    )
  else if (isLoading) rows = <PaneLoading rows={3} />
  else if (error && !documents.length) rows = <PaneFailed description={error} onRetry={reload} />
  else
    rows = (
      <Entries
        {...entryActions}
        entries={entries}
        place={`documents ${place} ${location} ${query}`}
        mode={mode}
        currentId={open.document?.id}
        shelf={shelf}
        namesFolders={query.trim() !== '' || location === 'recent' || location === 'shared'}
        drag={drag}
        dropInto={dropInto}
        background={mayCreate ? { onNew: () => create('document'), onNewFolder, onImport: pickFiles } : undefined}
        empty={t(
          query.trim()
            ? 'docSidebar.noSearchResults'
            : isInFolder
              ? 'docSidebar.emptyFolder'
              : hasBrief
                ? 'docSidebar.emptyBesideBrief'
                : 'docSidebar.emptyDocs',
        )}
      />
    )
  return (
    <DropZone
      isOpen={mayCreate && !actions.isImporting}
      hint={t('documents.importDropHintWithPictures')}
      onDrop={(dropped) => void actions.importFiles(dropped)}
    >
      <header className="flex min-h-14 shrink-0 items-center gap-1 border-b border-line pr-3 pl-4">
        <h2 className="truncate text-base leading-5 font-semibold">{t('docSidebar.documents')}</h2>
        {documents.length > 0 && <span className="ml-1 text-xs text-faint tabular-nums">{documents.length}</span>}
        <div {...oneStop} role="toolbar" aria-label={t('docSidebar.documents')} className="ml-auto flex shrink-0 gap-1">
          {onCollapse && (
            <IconButton
              icon={<PanelLeftClose />}
              label={t('docSidebar.hideSidebar')}
              tooltipPosition="bottom"
              onClick={onCollapse}
            />
          )}
          {mayCreate && (
            <>
              <IconButton
                icon={<FolderPlus />}
                label={t('docSidebar.newFolder')}
                tooltipPosition="bottom"
                onClick={onNewFolder}
              />
              <IconButton
                icon={<Upload className={actions.isImporting ? 'animate-pulse' : ''} />}
                label={t('documents.importAction')}
                tooltipPosition="bottom"
                disabled={actions.isImporting}
                onClick={pickFiles}
              />
              <FileInput
                ref={files}
                multiple
                accept={DOCUMENT_IMPORT_ACCEPT}
                onFiles={(chosen) => void actions.importFiles(chosen)}
              />
              <IconButton
                ref={newButton}
                variant="primary"
                icon={
                  <>
                    {actions.isCreating ? <Spinner /> : <Plus />}
                    <span className="hidden font-medium @lg:inline">{t('docSidebar.new')}</span>
                  </>
                }
                className="@lg:flex @lg:w-auto @lg:items-center @lg:gap-1.5 @lg:px-3"
                label={t('docSidebar.newDocument')}
                tooltipPosition="bottom"
                aria-haspopup="menu"
                aria-expanded={isMenuOpen}
                disabled={actions.isCreating}
                onClick={() => setMenuOpen(!isMenuOpen)}
              />
            </>
          )}
        </div>
      </header>
      <div className="flex min-h-0 flex-1 flex-col @lg:flex-row">
        <Places location={location} onSelect={open.selectLocation} />
        <div className="flex min-h-0 min-w-0 flex-1 flex-col">
          {isList && (
            <div className="grid shrink-0 gap-2 px-3 pt-2.5 pb-1">
              <div className="flex items-center gap-2">
                <SearchField
                  className="min-w-0 flex-1"
                  label={t('docSidebar.searchDocument')}
                  value={search}
                  onChange={setSearch}
                />
                <Segments<ExplorerViewMode>
                  size="sm"
                  label={t('docSidebar.viewModeGroupAria')}
                  tabs={VIEW_MODES.map((id) => {
                    const [label, Icon] = VIEWS[id]
                    return { id, label: t(label), icon: <Icon aria-hidden />, hidesLabel: true }
                  })}
                  current={mode}
                  onChange={onMode}
                />
              </div>
              {/* At the root it would only say what stands above it. */}
              {location !== 'all' && (
                <Breadcrumb shelf={shelf} location={location} drag={drag} onSelect={open.selectLocation} />
              )}
            </div>
          )}
          {hasBrief && (
            <ProjectContextBriefCard
              brief={brief}
              document={briefDocument}
              isCurrent={briefDocument !== undefined && open.document?.id === briefDocument.id}
              onOpen={entryActions.onOpen}
              onRefresh={onRefreshBrief}
            />
          )}
          {rows}
        </div>
      </div>
      {isMenuOpen && mayCreate && (
        <DocTypeMenu
          anchorRef={newButton}
          onClose={() => setMenuOpen(false)}
          onSelect={(docType) => {
            // Closes the menu before the work starts, as `create` is not waited for.
            setMenuOpen(false)
            create(docType)
          }}
        />
      )}
    </DropZone>
  )
}
