import { useState } from 'react'
import { useOpened } from '../../../contexts/url-state.ts'
import { useText } from '../../../core/i18n.ts'
import { DocumentDeleteDialog } from '../../../shell/dialogs/DocumentDeleteDialog.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { useProjectData, useProjectOperations, useProjectPlace, useScopeOperations } from '../page-context.ts'
import { CreateScopeModal } from './CreateScopeModal.tsx'
import { CreateViewModal } from './CreateViewModal.tsx'
import { DuplicateDialog } from './DuplicateDialog.tsx'

/** Asks whether the project may go, and if documents keep it, what becomes of them. */
function DeletionDialogs() {
  const t = useText()
  const { project } = useProjectData()
  const { panel, closePanel } = useProjectPlace()
  const { deleteProject, deletionBlockedBy } = useProjectOperations()
  const { close } = useOpened('projectPanel')
  const [isDeleting, setDeleting] = useState(false)
  const remove = async () => {
    setDeleting(true)
    await deleteProject?.()
    setDeleting(false)
    // By now the next question may stand in its place.
    close('delete')
  }
  return (
    <>
      <ConfirmDialog
        isOpen={panel === 'delete'}
        title={t('projectModals.deleteProjectTitle')}
        message={t('projectModals.deleteProjectMessage', { name: project.name })}
        confirmLabel={t(isDeleting ? 'projectModals.deleting' : 'projectModals.deleteForever')}
        danger
        onConfirm={remove}
        onCancel={closePanel}
      />
      <DocumentDeleteDialog
        isOpen={panel === 'deleteDocs' && deletionBlockedBy !== null}
        onClose={closePanel}
        documentCount={deletionBlockedBy?.documentCount ?? 0}
        folderCount={deletionBlockedBy?.folderCount ?? 0}
        contextLabel={project.name}
        onArchive={async () => deleteProject?.('archive')}
        onDelete={async () => deleteProject?.('delete')}
        // It has been said.
        onError={() => {}}
      />
    </>
  )
}

/** The dialogs of the project page. Which one is open stands in the address. */
export default function ProjectModals() {
  const { projectId } = useProjectData()
  const { panel, panelScopeId, scope, closePanel } = useProjectPlace()
  const { createScope, createView } = useScopeOperations()
  return (
    <>
      {createScope && (
        <CreateScopeModal
          draftName={`new-board.${projectId}`}
          isOpen={panel === 'createScope'}
          onClose={closePanel}
          onCreate={createScope}
        />
      )}
      {createView && (
        <CreateViewModal
          // What was begun for one board is not offered on the next.
          draftName={`new-view.${panelScopeId ?? scope?.id}`}
          isOpen={panel === 'createView'}
          onClose={closePanel}
          onCreate={(view) => createView(view, panelScopeId ?? undefined)}
        />
      )}
      <DuplicateDialog key={projectId} isOpen={panel === 'duplicate'} onClose={closePanel} />
      <DeletionDialogs />
    </>
  )
}
