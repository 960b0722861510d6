import { ArrowLeft } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Document } from '../../api/documents.ts'
import { useOrgWorkspace, useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { usePlatform } from '../../contexts/platform.tsx'
import { useText } from '../../core/i18n.ts'
import { useProjectList } from '../../shell/projects/project-list.ts'
import { Button } from '../../ui/Button.tsx'
import { DocTypeMenu } from '../../ui/document-parts/DocTypes.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { SplitView } from '../../ui/layout/SplitView.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../ui/useMediaQuery.ts'
import { ArchivedDocumentsList, DocumentArchiveOrDeleteDialog, useDocumentAbilities } from '../documents/public.ts'
import { DocumentList } from './components/DocumentList.tsx'
import { DropZone } from './components/DropZone.tsx'
import { ListHeader } from './components/ListHeader.tsx'
import { NothingOpen, Reader } from './components/Reader.tsx'
import { Sidebar, type Narrowing } from './components/Sidebar.tsx'
import { useDocumentActions } from './data/actions.ts'
import { useDocuments } from './data/documents.ts'
import { useSelection } from './data/selection.ts'
import { NO_FILTER } from './logic/listed.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** Ctrl+N, wherever somebody is on the page. */
function useNewKey(isOn: boolean, onNew: () => void) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key.toLowerCase() !== 'n' || event.altKey || event.shiftKey || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    onNew()
  })
  useEffect(() => {
    if (!isOn) return
    const listener = (event: KeyboardEvent) => press(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [isOn])
}

function Library({ orgSlug, wsSlug }: Place) {
  const t = useText()
  const workspaceId = useOrgWorkspace().currentWorkspace?.id
  const isPhone = useMediaQuery(PHONE_WIDTH)
  const isNarrow = usePlatform()?.isMobile || isPhone
  const abilities = useDocumentAbilities()
  const library = useDocuments(orgSlug, wsSlug, workspaceId)
  const { current, select } = useSelection(library, isNarrow)
  const { loadFailed } = useProjectList()
  const [isArchiveShown, setArchiveShown] = useState(false)
  const [narrowing, setNarrowing] = useState<Narrowing>({ filter: NO_FILTER, sort: 'updated' })
  const [doomed, setDoomed] = useState<Document | null>(null)
  const [isActing, setActing] = useState(false)
  /** The button below which the types of new documents stand. */
  const [menuAt, setMenuAt] = useState<HTMLElement | null>(null)
  const newButton = useRef<HTMLButtonElement>(null)
  const page = useRef<HTMLDivElement>(null)

  const open = (id: string | null) => {
    setArchiveShown(false)
    select(id)
  }
  const actions = useDocumentActions({ orgSlug, wsSlug, workspaceId, library, select: open })
  useNewKey(abilities.create, () => setMenuAt(newButton.current ?? page.current))

  const { documents, isLoading, error } = library
  const act = async (work: (document: Document) => Promise<unknown>) => {
    if (!doomed || isActing) return
    setActing(true)
    await work(doomed)
    setActing(false)
    setDoomed(null)
  }
  const listed = doomed && documents.find(({ id }) => id === doomed.id)
  const nothing = (
    <NothingOpen
      hasDocuments={documents.length > 0}
      onNew={abilities.create ? setMenuAt : undefined}
      isBusy={actions.isCreating}
    />
  )

  let content
  if (isArchiveShown)
    content = <ArchivedDocumentsList orgSlug={orgSlug} wsSlug={wsSlug} onRestored={() => void library.reload()} />
  else if (current) content = <Reader document={current} {...{ library, abilities, orgSlug, wsSlug }} />
  else if (isLoading) content = <PaneLoading rows={3} />
  else if (error && !documents.length) content = <PaneFailed description={error} onRetry={library.reload} />
  else content = nothing

  return (
    <div ref={page} className="flex h-full min-h-0 flex-col">
      <SplitView
        isNarrow={isNarrow}
        isDetailOpen={isArchiveShown || current !== undefined}
        listLabel={t('knowledge.title')}
        detailLabel={isArchiveShown ? t('documents.archive.title') : t('knowledge.document')}
        width={300}
        list={
          <DropZone
            isOpen={abilities.create && !actions.isImporting}
            onDrop={(files) => void actions.importFiles(files)}
          >
            <ListHeader
              count={documents.length}
              isArchiveShown={isArchiveShown}
              onArchive={() => setArchiveShown(!isArchiveShown)}
              mayCreate={abilities.create}
              actions={actions}
              newRef={newButton}
              isMenuOpen={menuAt !== null}
              onNew={() => setMenuAt(menuAt ? null : newButton.current)}
            />
            {(actions.error || loadFailed) && (
              <div className="grid gap-2 px-3 pt-3">
                {actions.error && (
                  <Callout tone="error" role="alert">
                    {actions.error}
                  </Callout>
                )}
                {loadFailed && <Callout tone="warning">{t('knowledge.error.referencesLoadFailed')}</Callout>}
              </div>
            )}
            <Sidebar library={library} narrowing={narrowing} onNarrow={setNarrowing} empty={isNarrow && nothing}>
              {(shown, place) => (
                <DocumentList
                  documents={shown}
                  place={`documents ${orgSlug}/${wsSlug} ${place}`}
                  currentId={isArchiveShown ? undefined : current?.id}
                  opensOnTheWay={!isNarrow}
                  abilities={abilities}
                  actions={actions}
                  onOpen={({ id }) => open(id)}
                  onDelete={setDoomed}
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
              {t('knowledge.title')}
            </Button>
          </div>
        )}
        {content}
      </SplitView>
      {menuAt && abilities.create && (
        <DocTypeMenu
          anchorRef={{ current: menuAt }}
          onClose={() => setMenuAt(null)}
          onSelect={(docType) => {
            setMenuAt(null)
            void actions.create(docType)
          }}
        />
      )}
      <DocumentArchiveOrDeleteDialog
        request={doomed && { title: doomed.title || t('knowledge.untitled') }}
        acting={isActing}
        onClose={() => {
          if (!isActing) setDoomed(null)
        }}
        onArchive={listed && abilities.archive(listed) ? () => void act(actions.archive) : undefined}
        onDelete={listed && abilities.remove(listed) ? () => void act(actions.remove) : undefined}
      />
    </div>
  )
}

/** Everything that a workspace has written down. What is open or typed here belongs to one workspace. */
export default function KnowledgePage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  if (!orgSlug || !wsSlug) return null
  return <Library key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
}
