/*
 * Joins the list column and the main pane of a project's documents and holds the state that both
 * need. The library and the brief feed the shelf, the shelf and the library feed `useOpen`, and
 * the location and document that it yields steer everything below: where new documents go, what is
 * listed and which pane is shown. Work on documents and folders reports its failures to one
 * `problem`, shown as a callout. On a narrow screen one pane is shown at a time; otherwise both
 * are, with a handle between them. Archiving or deleting a document goes through `putAway`, which
 * also picks what opens next.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ArrowLeft, PanelLeftOpen } from 'lucide-react'
import { Suspense, useDeferredValue, useRef, useState } from 'react'
import { getProjectLegalHold } from '../../../api/mail-cases.ts'
import type { Document } from '../../../api/documents.ts'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useLanguage, useText } from '../../../core/i18n.ts'
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { Button } from '../../../ui/Button.tsx'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ResizeHandle } from '../../../ui/ResizeHandle.tsx'
import { useDocumentAbilities } from '../abilities.ts'
import DocumentArchiveOrDeleteDialog from '../archive/DocumentArchiveOrDeleteDialog.tsx'
import { useDoomed } from '../archive/useDoomed.ts'
import { useDocumentActions, type DocumentActions } from '../data/actions.ts'
import { useDocumentLibrary } from '../data/library.ts'
import { uploadPictureOnce } from '../media/upload.ts'
import { mediaKey } from '../media/useMedia.ts'
import { DocumentPanels, useDocumentPanels } from '../panels/DocumentPanels.tsx'
import { FolderDeleteDialog } from './FolderDeleteDialog.tsx'
import { isFolder, isMediaOrArchivedLocation, shelfOf, type ExplorerEntry } from '../data/shelf.ts'
import {
  SIDEBAR_MAX_WIDTH_PX,
  SIDEBAR_MIN_WIDTH_PX,
  SIDEBAR_RAIL_WIDTH_PX,
  sizeAfterKey,
  sizeAfterReset,
  startSidebarDrag,
} from './logic/width.ts'
import { MainPane } from './MainPane.tsx'
import { NewFolderDialog } from './NewFolderDialog.tsx'
import { DocumentExplorerSidebar } from './DocumentExplorerSidebar.tsx'
import { useEntryDrag } from './useEntryDrag.ts'
import { useFolders } from './useFolders.ts'
import { useOpen } from './useOpen.ts'
import { useProjectBrief } from './useProjectBrief.ts'
import { useSidebarSize, useViewMode } from './useSidebarSize.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  projectId: string
}

/**
 * Recognises the brief when the brief query names no document. The tag alone is enough; without
 * it, type and title must both match, so a 'brief' with another title is not taken for it.
 */
const isContextBriefDocument = ({ docType, title, tags }: Document) =>
  tags.includes('project-context-brief') || (docType === 'brief' && title === 'Project README')

/** The documents of a project: where they lie at the left, the open one at the right. */
export function DocumentsExplorer({ orgSlug, wsSlug, projectId }: Props) {
  const t = useText()
  const language = useLanguage()
  const queries = useQueryClient()
  const workspaceId = useOrgWorkspace().currentWorkspace?.id
  const isPhone = useMediaQuery(PHONE_WIDTH)
  // Either sign is enough: a mobile platform counts as narrow at any width, and so does a small
  // window on a desktop.
  const isNarrow = usePlatform()?.isMobile || isPhone
  const abilities = useDocumentAbilities()
  // Size and view mode are kept under this key, so each project of a workspace has its own.
  const place = `${wsSlug}:project:${projectId}`
  const [size, setSize] = useSidebarSize(place)
  const [mode, setMode] = useViewMode(place)
  const column = useRef<HTMLDivElement>(null)
  // The drag in progress, from `onStart` to `onEnd`. It is a ref because replacing it need not
  // draw anything; the sizes it returns do that through `setSize`.
  const drawn = useRef<ReturnType<typeof startSidebarDrag>>(undefined)
  const [problem, setProblem] = useState<string | null>(null)
  // An import goes on when the page is left.
  const tellProblem = useFailureNews(setProblem)
  // Null takes the message away directly; only real messages go through `tellProblem`.
  const complain = (message: string | null) => (message === null ? setProblem(null) : tellProblem(message))

  const library = useDocumentLibrary({ orgSlug, wsSlug, projectId }, workspaceId)
  const brief = useProjectBrief(orgSlug, wsSlug, projectId, library)
  const { documents, folders } = library
  const written = brief.brief?.document ?? undefined
  // Three steps: with a written brief, the library's own entry of the same id is preferred; if the
  // library lacks it, the written one itself is used; with no written brief, the first document
  // that looks like one is taken, or none.
  const briefDocument = documents.find(written ? ({ id }) => id === written.id : isContextBriefDocument) ?? written
  const shelf = shelfOf(documents, folders, briefDocument?.id, language)
  const open = useOpen(library, shelf, isNarrow)
  const { location, document } = open
  // Undefined at places such as 'all'. New documents and new folders then go to the project itself
  // instead of into a folder.
  const folder = shelf.byId.get(location)
  const panels = useDocumentPanels()
  /** The list is there first: a long text takes its time. */
  const isListThere = useDeferredValue(true, false)

  // Until this has loaded, or if it fails, `hold` is undefined and no notice is shown. A hold that
  // is not 'active' shows none either.
  const { data: hold } = useQuery({
    queryKey: ['legal-hold', orgSlug, wsSlug, projectId],
    queryFn: () => getProjectLegalHold(orgSlug, wsSlug, projectId),
  })

  const actions = useDocumentActions({
    orgSlug,
    wsSlug,
    library,
    // A folder of a board takes what belongs to that board.
    place: folder
      ? { contextType: folder.contextType, contextId: folder.contextId, folderId: folder.id }
      : { contextType: 'project', contextId: projectId },
    select: open.select,
    complain,
    tellLeftOut: tellProblem,
    pictures: {
      upload: (file) => uploadPictureOnce(orgSlug, wsSlug, file, { projectId, title: file.name }),
      onUploaded(isAll) {
        // Marks the cached media queries under this key as stale, so that the new pictures appear.
        // The view moves to the media only when `isAll` is set; otherwise the location stays as it
        // is.
        void queries.invalidateQueries({ queryKey: mediaKey(orgSlug, wsSlug) })
        if (isAll) open.selectLocation('media')
      },
    },
  })
  // Also says whether the dialog is open: undefined is closed, null makes a folder at the root,
  // and an id makes one inside that folder. A plain truth test would therefore keep the dialog
  // shut at the root.
  const [parentId, setParentId] = useState<string | null>()
  const folderWork = useFolders({
    orgSlug,
    wsSlug,
    projectId,
    library,
    complain,
    onGone(gone) {
      // The open location would otherwise go on naming a folder that is gone.
      if (location === gone.id) open.selectLocation('all')
    },
  })
  const drag = useEntryDrag({
    shelf,
    mayMove: abilities.edit,
    onMove: (entry, into) => void folderWork.move(entry, into),
  })

  // `askAbout` puts a document up for the question, and the dialog's buttons hand it to `act`,
  // which runs `putAway` with a way to tell a refusal.
  const { doomed, askAbout, question, act } = useDoomed()
  /** What comes next in the list takes the place of an open document that goes. */
  const putAway = async (gone: Document, work: DocumentActions['remove'], tell?: (refusal: string | null) => void) => {
    // Looked up before the work starts, because afterwards the document may have left the list. No
    // search text is passed, so the neighbour comes from the whole location.
    const listed = shelf.listed(location).documents
    const at = listed.findIndex(({ id }) => id === gone.id)
    // With A, B and C listed, B gives way to C, and C, having nothing after it, to B. A document
    // that is not listed has index -1, so the first one follows. On a narrow screen nothing
    // follows and the list returns.
    const next = isNarrow ? undefined : (listed[at + 1] ?? listed[at - 1])
    const isGone = await work(gone, tell)
    // The selection changes only if the work succeeded and the document was the open one; removing
    // another one leaves the reader where they are.
    if (isGone && document?.id === gone.id) open.select(next?.id ?? null, { replace: true })
    return isGone
  }
  const refreshBrief = () => {
    // Clears the last message first, so an old failure does not stand beside a new attempt. An
    // answer without a document offers nothing.
    setProblem(null)
    brief.refresh().then(
      (asked) => asked.document && open.offer(asked.document.id),
      () => setProblem(text('projectContextBrief.refreshError')),
    )
  }

  // On a narrow screen the main pane needs a reason: media, archive, an open document or a missing
  // one. At 'all' with nothing open the list is shown instead.
  const isMainShown = !isNarrow || isMediaOrArchivedLocation(location) || document !== undefined || open.isMissing
  // Together with the line above, this leaves exactly one pane on a narrow screen and both on a
  // wide one.
  const isListShown = !isNarrow || !isMainShown
  // A stored collapsed state is ignored on a narrow screen, where the list has no button to unfold
  // it.
  const isFolded = !isNarrow && size.isCollapsed
  const doomedFolder = folderWork.doomed?.folder
  // Built once and placed once: above the main pane when that is shown, otherwise above the list.
  const notices = (hold?.status === 'active' || problem) && (
    <div className="grid shrink-0 gap-2 px-4 pt-3">
      {hold?.status === 'active' && (
        <Callout tone="warning" role="status">
          {t('documents.legalHoldActive')}
          {hold.reason && (
            <span className="block text-muted">{t('documents.legalHoldReason', { reason: hold.reason })}</span>
          )}
        </Callout>
      )}
      {problem && (
        <Callout tone="error" role="alert" onClose={() => setProblem(null)}>
          {problem}
        </Callout>
      )}
    </div>
  )
  return (
    <div className="relative flex min-h-0 flex-1">
      {isListShown && (
        <div
          ref={column}
          // Beside the open chat, the document has at least as much room.
          className={`@container flex min-h-0 shrink-0 flex-col ${isNarrow ? 'w-full' : 'max-w-1/2'}`}
          {...(!isNarrow && { style: { width: isFolded ? SIDEBAR_RAIL_WIDTH_PX : size.width } })}
        >
          {!isMainShown && notices}
          {isFolded ? (
            <div className="flex justify-center pt-3">
              <IconButton
                icon={<PanelLeftOpen />}
                label={t('docSidebar.showSidebar')}
                tooltipPosition="right"
                onClick={() => setSize({ ...size, isCollapsed: false })}
              />
            </div>
          ) : (
            <DocumentExplorerSidebar
              place={place}
              library={library}
              shelf={shelf}
              open={open}
              actions={actions}
              drag={drag}
              mode={mode}
              brief={brief}
              briefDocument={briefDocument}
              onMode={setMode}
              entryActions={{
                abilities,
                isApproving: actions.isApproving,
                onOpen: ({ id }) => open.select(id),
                onOpenFolder: ({ id }) => open.selectLocation(id),
                onApprove: (pending) => void actions.approve(pending),
                // Archiving from the list asks no question first, so there is no dialog to tell of
                // a refusal.
                onArchive: (gone) => void putAway(gone, actions.archive),
                onDelete(entry: ExplorerEntry) {
                  // Folders and documents have separate dialogs, each with its own state.
                  if (isFolder(entry)) return void folderWork.askToDelete(entry)
                  askAbout(entry)
                },
              }}
              onRefreshBrief={abilities.refreshBrief ? refreshBrief : undefined}
              onNewFolder={() => setParentId(folder?.id ?? null)}
              onCollapse={isNarrow ? undefined : () => setSize({ ...size, isCollapsed: true })}
            />
          )}
        </div>
      )}
      {!isNarrow && (
        <ResizeHandle
          axis="x"
          label={t(isFolded ? 'docSidebar.resizeToExpandAria' : 'docSidebar.resizeHandleAria')}
          value={{
            now: isFolded ? SIDEBAR_RAIL_WIDTH_PX : size.width,
            min: isFolded ? SIDEBAR_RAIL_WIDTH_PX : SIDEBAR_MIN_WIDTH_PX,
            max: SIDEBAR_MAX_WIDTH_PX,
          }}
          onStart={(at) => {
            // The left edge is measured once, when the drag starts. The ref is set by then: the
            // handle is drawn only on a wide screen, where the column is always mounted, folded or
            // not.
            drawn.current = startSidebarDrag(size, column.current!.getBoundingClientRect().left, at)
          }}
          onDrag={(at) => {
            // Undefined leaves the size as it is, here and at the end of the drag.
            const next = drawn.current?.move(at)
            if (next) setSize(next)
          }}
          onEnd={(at) => {
            const next = drawn.current?.end(at)
            if (next) setSize(next)
          }}
          onKey={(key) => {
            const next = sizeAfterKey(key, size)
            if (next) setSize(next)
            // Tells the handle whether the key meant anything; for other keys the size is
            // untouched and the answer is false.
            return next !== undefined
          }}
          onReset={() => setSize(sizeAfterReset(size))}
        />
      )}
      {isMainShown && (
        <section aria-label={t('documents.document')} className="flex min-h-0 min-w-0 flex-1 flex-col overflow-hidden">
          {isNarrow && (
            <div className="flex min-h-12 shrink-0 items-center border-b border-line px-2">
              <Button
                variant="ghost"
                size="sm"
                onClick={() => (document || open.isMissing ? open.select(null) : open.selectLocation('all'))}
              >
                <ArrowLeft size={14} aria-hidden />
                {t('documents.backToList')}
              </Button>
            </div>
          )}
          {notices}
          {isListThere && (
            <Suspense fallback={<PaneLoading rows={3} />}>
              <MainPane
                orgSlug={orgSlug}
                wsSlug={wsSlug}
                projectId={projectId}
                library={library}
                shelf={shelf}
                open={open}
                onProblem={(failure) =>
                  setProblem(failure === null ? null : safeErrorMessage(failure, t('documents.reviewFailed')))
                }
                onOpenProperties={() =>
                  document ? panels.openDocument(document.id) : folder && panels.openFolder(folder.id)
                }
              />
            </Suspense>
          )}
        </section>
      )}
      <DocumentPanels orgSlug={orgSlug} wsSlug={wsSlug} library={library} />
      <NewFolderDialog
        isOpen={parentId !== undefined}
        create={(name) => folderWork.create(name, parentId ?? null)}
        onCreated={({ id }) => {
          // Closes the dialog before the new folder is opened, since a dialog left with a parent
          // would stay up over it.
          setParentId(undefined)
          open.selectLocation(id)
        }}
        onClose={() => setParentId(undefined)}
      />
      <FolderDeleteDialog
        request={folderWork.doomed}
        acting={folderWork.isActing}
        error={folderWork.error}
        onClose={() => {
          // Closing is ignored while the work runs, so the request stays and an error still has a
          // dialog to appear in.
          if (!folderWork.isActing) folderWork.keep()
        }}
        onArchive={
          doomedFolder && abilities.archive(doomedFolder) ? () => void folderWork.remove('archive') : undefined
        }
        onDelete={doomedFolder && abilities.remove(doomedFolder) ? () => void folderWork.remove('delete') : undefined}
      />
      <DocumentArchiveOrDeleteDialog
        request={doomed && { title: doomed.title || t('documents.untitled') }}
        {...question}
        onArchive={
          doomed && abilities.archive(doomed)
            ? () => void act((gone, tell) => putAway(gone, actions.archive, tell))
            : undefined
        }
        onDelete={
          doomed && abilities.remove(doomed)
            ? () => void act((gone, tell) => putAway(gone, actions.remove, tell))
            : undefined
        }
      />
    </div>
  )
}
