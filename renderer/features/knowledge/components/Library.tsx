/*
 * Puts the document list beside the open document, or shows one at a time on a narrow screen.
 * Library owns the page state: the selection, the narrowing, whether the archive is shown, where
 * the menu for new documents hangs and which document is about to go. The list, the header and the
 * reader get values and callbacks from it, and changes to documents run through the shared
 * actions, which report back by selecting a document or by complaining. All ways of opening or
 * closing a document here pass through one function, so that the archive and the selection stay in
 * step.
 */
import { ArrowLeft } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { useText } from '../../../core/i18n.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { Button } from '../../../ui/Button.tsx'
import { DocTypeMenu } from '../../../ui/document-parts/DocTypes.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SplitView } from '../../../ui/layout/SplitView.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import {
  ArchivedDocumentsList,
  DocumentArchiveOrDeleteDialog,
  DropZone,
  useDocumentAbilities,
  useDocumentActions,
  useDocumentLibrary,
  useDoomed,
} from '../../documents/public.ts'
import { useLossTold, useSelection } from '../data/selection.ts'
import { NO_FILTER } from '../logic/listed.ts'
import { DocumentList } from './DocumentList.tsx'
import { ListHeader } from './ListHeader.tsx'
import { NothingOpen, Reader } from './Reader.tsx'
import { Sidebar, type Narrowing } from './Sidebar.tsx'

/** Ctrl+N, wherever somebody is on the page. */
function useNewKey(isOn: boolean, onNew: () => void) {
  // An effect event sees the latest onNew at each press, so the listener needn't be removed and
  // added again whenever the callback changes.
  const press = useEffectEvent((event: KeyboardEvent) => {
    // Lower-cased because Caps Lock turns the key into 'N'. Cmd counts as well as Ctrl, and with
    // Alt or Shift held the press is left to others.
    if (event.key.toLowerCase() !== 'n' || event.altKey || event.shiftKey || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    onNew()
  })
  useEffect(() => {
    // Without the right to create no listener is set, and the key keeps its usual meaning. When
    // the right goes away, the cleanup takes the listener off.
    if (!isOn) return
    const listener = (event: KeyboardEvent) => press(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isOn])
}

interface Props {
  orgSlug: string
  wsSlug: string
}

/** The documents of a workspace, and the one of them that is open. */
export function Library(place: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = place
  const title = t('knowledge.title')
  const { addNotification } = useNotifications()
  const workspaceId = useOrgWorkspace().currentWorkspace?.id
  const isPhone = useMediaQuery(PHONE_WIDTH)
  // A mobile platform counts as narrow at any width. With no platform known, the width alone
  // decides.
  const isNarrow = usePlatform()?.isMobile || isPhone
  const abilities = useDocumentAbilities()
  const library = useDocumentLibrary(place, workspaceId)
  const { current, select } = useSelection(library, isNarrow)
  useLossTold(current, library.lost)
  const { loadFailed } = useProjectList()
  // Lies over the selection without clearing it: shutting the archive brings back the document
  // that was open.
  const [isArchiveShown, setArchiveShown] = useState(false)
  const [narrowing, setNarrowing] = useState<Narrowing>({ filter: NO_FILTER, sort: 'updated' })
  // doomed is the document that the dialog asks about. It is set from the list by askAbout, and
  // act carries out the answer.
  const { doomed, askAbout, question, act } = useDoomed()
  /** The button below which the types of new documents stand. */
  const [menuAt, setMenuAt] = useState<HTMLElement | null>(null)
  const newButton = useRef<HTMLButtonElement>(null)
  const page = useRef<HTMLDivElement>(null)

  // Both steps are needed. With the archive still shown, the chosen document would stay hidden
  // behind it; and on a narrow screen the way back, which passes null, would leave the detail side
  // open.
  const open = (id: string | null) => {
    setArchiveShown(false)
    select(id)
  }
  const [problem, setProblem] = useState<string | null>(null)
  // The spread gives the slugs, while the place property says where new documents belong. That
  // stays undefined until the id of the workspace is known.
  const actions = useDocumentActions({
    ...place,
    library,
    place: workspaceId ? { contextType: 'workspace', contextId: workspaceId } : undefined,
    select: open,
    // An empty message clears the callout above the list and sends no notification; a real one
    // appears in both places.
    complain(message) {
      setProblem(message)
      if (message) addNotification({ type: 'error', message })
    },
    tellLeftOut: (message) => addNotification({ type: 'info', message }),
  })
  // The menu hangs below the button in the list header. While that button isn't mounted its ref is
  // null, and the page itself serves as the anchor, so the key still works.
  useNewKey(abilities.create, () => setMenuAt(newButton.current ?? page.current))

  const { documents, isLoading, error } = library
  /** Of the documents that are listed, none can say where it belongs. */
  const isNameless = loadFailed && documents.length > 0
  // Found again by id, so that the rights are judged on the document as it is listed now. If it
  // has left the list meanwhile, the dialog keeps its title but gets neither an archive nor a
  // delete handler.
  const listed = doomed && documents.find(({ id }) => id === doomed.id)
  // Used twice: as the detail side when nothing is open, and on a narrow screen as what the
  // sidebar is given for an empty list, since the detail side is then out of sight.
  const nothing = (
    <NothingOpen
      hasDocuments={documents.length > 0}
      onNew={abilities.create ? setMenuAt : undefined}
      isBusy={actions.isCreating}
    />
  )

  // The order matters. The archive wins over an open document, and an open document wins over
  // loading, so a reload doesn't take it off the screen. An error blanks this side only if no
  // documents are listed; with some in the list, the ordinary empty view stands here.
  let content
  if (isArchiveShown)
    content = <ArchivedDocumentsList orgSlug={orgSlug} wsSlug={wsSlug} onRestored={() => void library.reload()} />
  else if (current) content = <Reader document={current} library={library} {...place} />
  else if (isLoading) content = <PaneLoading rows={3} />
  // The list beside it says so, and loads it again.
  else if (error && !documents.length) content = null
  else content = nothing

  // On a narrow screen the detail side counts as open for the archive or for a document. While the
  // archive is shown the list marks no row as current, although the selection is kept. Files can
  // be dropped only with the right to create and while no import is running. The button for new
  // documents toggles its menu: a second press clears the anchor, and with it the menu.
  return (
    <div ref={page} className="flex h-full min-h-0 flex-col">
      <SplitView
        isNarrow={isNarrow}
        isDetailOpen={isArchiveShown || current !== undefined}
        listLabel={title}
        detailLabel={isArchiveShown ? t('documents.archive.title') : t('knowledge.document')}
        width={300}
        list={
          <DropZone
            isOpen={abilities.create && !actions.isImporting}
            hint={t('documents.importDropHint')}
            onDrop={(files) => void actions.importFiles(files)}
          >
            <ListHeader
              title={title}
              count={documents.length}
              isArchiveShown={isArchiveShown}
              onArchive={() => setArchiveShown(!isArchiveShown)}
              mayCreate={abilities.create}
              actions={actions}
              newRef={newButton}
              isMenuOpen={menuAt !== null}
              onNew={() => setMenuAt(menuAt ? null : newButton.current)}
            />
            {(problem || isNameless) && (
              <div className="grid gap-2 px-3 pt-3">
                {problem && (
                  <Callout tone="error" role="alert">
                    {problem}
                  </Callout>
                )}
                {isNameless && <Callout tone="warning">{t('knowledge.error.referencesLoadFailed')}</Callout>}
              </div>
            )}
            <Sidebar library={library} narrowing={narrowing} onNarrow={setNarrowing} empty={isNarrow && nothing}>
              {(shown, narrowed) => (
                <DocumentList
                  documents={shown}
                  place={`documents ${orgSlug}/${wsSlug} ${narrowed}`}
                  currentId={isArchiveShown ? undefined : current?.id}
                  opensOnTheWay={!isNarrow}
                  abilities={abilities}
                  actions={actions}
                  onOpen={({ id }) => open(id)}
                  onDelete={askAbout}
                />
              )}
            </Sidebar>
          </DropZone>
        }
      >
        {isNarrow && (
          <div className="flex min-h-12 shrink-0 items-center border-b border-line px-2">
            <Button variant="ghost" size="sm" onClick={() => open(null)}>
              <ArrowLeft size={14} aria-hidden />
              {title}
            </Button>
          </div>
        )}
        {/* What reads documents loads with the first one, while the list stays. */}
        <Suspense fallback={<PaneLoading rows={3} />}>{content}</Suspense>
      </SplitView>
      {menuAt && abilities.create && (
        <DocTypeMenu
          anchorRef={{ current: menuAt }}
          onClose={() => setMenuAt(null)}
          onSelect={(docType) => {
            // Clearing the anchor first shuts the menu at once, without waiting for the document
            // to be created.
            setMenuAt(null)
            void actions.create(docType, t('knowledge.untitled'))
          }}
        />
      )}
      <DocumentArchiveOrDeleteDialog
        request={doomed && { title: doomed.title || t('knowledge.untitled') }}
        {...question}
        onArchive={listed && abilities.archive(listed) ? () => void act(actions.archive) : undefined}
        onDelete={listed && abilities.remove(listed) ? () => void act(actions.remove) : undefined}
      />
    </div>
  )
}
