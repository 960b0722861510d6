/*
 * Maps the panel types of the documents area to titles and contents, and offers functions that
 * push those panels on the shared stack. A panel carries just a type and an id; the record is
 * looked up in the library at rendering, so a changed record shows up in an open panel.
 */
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import type { TextKey } from '../../../core/texts.ts'
import { useText } from '../../../core/i18n.ts'
import { StackedPanelHost } from '../../../shell/panels/StackedPanelHost.tsx'
import type { DocumentLibrary, LibraryPlace } from '../data/library.ts'
import { DocumentPropertiesPanel } from './DocumentPropertiesPanel.tsx'
import { FolderPropertiesPanel } from './FolderPropertiesPanel.tsx'
import { LinkedCardsPanel } from './LinkedCardsPanel.tsx'

const TITLES: Partial<Record<string, TextKey>> = {
  'document-properties': 'docProperties.title',
  'folder-properties': 'docProperties.folderProperties',
  'document-linked-cards': 'docProperties.linkedCardsPanelTitle',
}
/**
 * Sets the id of a cards panel apart from the plain document id. 'd7' is pushed as
 * 'd7-linked-cards', and cutting the 13 characters off again gives 'd7'.
 */
const LINKED = '-linked-cards'

export const isDocumentPanel = (type: string) => type in TITLES

/** Opens the panels over the documents. The address keeps which, and each reads its record by the id. */
export function useDocumentPanels() {
  const { pushPanel } = usePanelStack()
  return {
    openDocument: (id: string) => pushPanel({ type: 'document-properties', id }),
    openFolder: (id: string) => pushPanel({ type: 'folder-properties', id }),
    openLinkedCards: (documentId: string) => pushPanel({ type: 'document-linked-cards', id: documentId + LINKED }),
  }
}

interface Props extends LibraryPlace {
  library: DocumentLibrary
}

/** What is known of a document or a folder, over the place where it lies. */
export function DocumentPanels({ library, orgSlug, wsSlug }: Props) {
  const t = useText()
  const { openLinkedCards } = useDocumentPanels()
  const { documents, folders, isLoaded } = library
  const at = { orgSlug, wsSlug, library }
  return (
    <StackedPanelHost
      positioning="absolute"
      backdrop
      width={380}
      resolveTitle={({ type }) => t(TITLES[type] ?? 'docProperties.title')}
      renderContent={({ type, id }) => {
        // Handled before the library lookups, because this id has the suffix and would match no
        // document.
        if (type === 'document-linked-cards')
          return (
            <LinkedCardsPanel key={id} documentId={id.slice(0, -LINKED.length)} orgSlug={orgSlug} wsSlug={wsSlug} />
          )
        // False for another panel type and undefined for an unknown id; both fall through to the
        // next case.
        const folder = type === 'folder-properties' && folders.find((known) => known.id === id)
        if (folder) return <FolderPropertiesPanel key={id} folder={folder} {...at} />
        const document = type === 'document-properties' && documents.find((known) => known.id === id)
        if (document)
          return (
            <DocumentPropertiesPanel
              key={id}
              document={document}
              {...at}
              onOpenLinkedCards={() => openLinkedCards(id)}
            />
          )
        // Until the library has loaded, a record not found may still come, so nothing is shown
        // instead of the missing notice.
        return isLoaded && <p className="text-muted">{t('docProperties.missing')}</p>
      }}
    />
  )
}
