/*
 * Chooses the one view that fills the pane, by a chain of early returns whose order is the
 * priority. The media and archive places come first, then an open document, then loading, missing
 * and failed, and last an empty pane with the next steps. An open document thus stays on screen
 * while the library reloads or reports an error. What to show comes from open, the data from
 * library, and the folder and its listing from shelf.
 */
import { FileText, FileX2, FolderOpen } from 'lucide-react'
import { lazy } from 'react'
import { useText } from '../../../core/i18n.ts'
import { loadOnce } from '../../../core/loaded.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useDocumentAbilities } from '../abilities.ts'
import type { DocumentLibrary } from '../data/library.ts'
import { ApproveAll } from './ApproveAll.tsx'
import type { Shelf } from '../data/shelf.ts'
import type { Open } from './useOpen.ts'

/**
 * These views load as chunks of their own and suspend on first render, so a Suspense boundary has
 * to stand above this pane.
 */
const ArchivedDocumentsList = lazy(() => import('../archive/ArchivedDocumentsList.tsx'))
/**
 * Kept in a constant because two places use it: lazy, and the early call below that starts the
 * load with this module. That call swallows a rejection, which would otherwise surface as
 * unhandled.
 */
const loadReader = loadOnce(() => import('../view/DocumentReader.tsx'))
const DocumentReader = lazy(loadReader)
// Whoever looks at documents opens one.
loadReader().catch(() => {})
const MediaLibrary = lazy(() => import('../media/MediaLibrary.tsx'))

interface Props {
  orgSlug: string
  wsSlug: string
  projectId: string
  library: DocumentLibrary
  shelf: Shelf
  open: Open
  /** Null when another attempt begins. */
  onProblem(error: unknown): void
  /** Of the open document, else of the open folder. */
  onOpenProperties(): void
}

/** What stands beside the list: the open document, the pictures, the archive, or what to do next. */
export function MainPane({ orgSlug, wsSlug, projectId, library, shelf, open, onProblem, onOpenProperties }: Props) {
  // Both hooks come before the early returns, as React needs the same hooks in the same order on
  // each render.
  const t = useText()
  const abilities = useDocumentAbilities()
  const { location, document, isMissing, isComing, selectLocation } = open
  const at = { orgSlug, wsSlug, projectId }
  const { documents, isLoading, error, reload, merge } = library

  if (location === 'media') return <MediaLibrary {...at} />
  if (location === 'archived')
    return (
      <ArchivedDocumentsList
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        context={{ contextType: 'project', contextId: projectId, includeScopes: true }}
        onRestored={() => void reload()}
      />
    )
  if (document)
    return <DocumentReader {...at} document={document} library={library} onOpenProperties={onOpenProperties} />
  // A document still on its way counts as loading unless an error is set; without that check the
  // pane could wait for one that does not come.
  if (isLoading || (isComing && !error)) return <PaneLoading rows={3} label={t('documents.loadingDocuments')} />
  if (isMissing)
    return (
      <PaneEmpty
        icon={<FileX2 aria-hidden />}
        title={t('documents.missing')}
        description={t('documents.missingDescription')}
        action={
          <Button variant="secondary" size="sm" onClick={() => selectLocation('archived')}>
            {t('documents.missingArchive')}
          </Button>
        }
      />
    )
  // An error takes the pane only while there are no documents. With some at hand, the pane below
  // still helps to choose one.
  if (error && !documents.length) return <PaneFailed description={error} onRetry={reload} />

  // The location is a place name or a folder id. Where no folder is found, the title is the
  // general one and the properties button is left out.
  const folder = shelf.byId.get(location)
  return (
    <PaneEmpty
      icon={folder ? <FolderOpen aria-hidden /> : <FileText aria-hidden />}
      title={folder?.name ?? t('documents.noDocSelected')}
      description={t(documents.length ? 'documents.selectFromSidebar' : 'documents.createFirst')}
      action={
        <div className="grid justify-items-center gap-2">
          <ApproveAll
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            pending={shelf.listed(location).documents.filter(abilities.approve)}
            onApproved={merge}
            onProblem={onProblem}
          />
          {folder && (
            <Button variant="secondary" size="sm" onClick={onOpenProperties}>
              {t('docProperties.folderPropertiesOpen')}
            </Button>
          )}
        </div>
      }
    />
  )
}
