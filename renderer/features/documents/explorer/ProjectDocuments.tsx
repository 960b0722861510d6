/*
 * Ties the panel stack to the address and provides it to the documents explorer, admitting
 * document panels and answering null for other entries.
 */
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { useUrlPanelStack } from '../../../contexts/url-state.ts'
import { isDocumentPanel } from '../panels/DocumentPanels.tsx'
import { DocumentsExplorer } from './DocumentsExplorer.tsx'
import { PANELS } from './useOpen.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  projectId: string
}

/** The documents of a project and its boards. The panels over them stand in the address. */
export default function ProjectDocuments({ orgSlug, wsSlug, projectId }: Props) {
  const { stack, setStack } = useUrlPanelStack(PANELS, {
    resolveEntry: (entry) => (isDocumentPanel(entry.type) ? entry : null),
  })
  // The key joins organisation, workspace and project, so a change of any of them mounts a new
  // explorer and no local state carries over.
  return (
    <PanelStackProvider stack={stack} onStackChange={setStack}>
      <DocumentsExplorer
        key={`${orgSlug}/${wsSlug} ${projectId}`}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        projectId={projectId}
      />
    </PanelStackProvider>
  )
}
