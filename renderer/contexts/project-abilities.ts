import { usePermissions } from './permissions.ts'

/** What the person may do with the projects and cards of the open workspace. */
export function useProjectAbilities() {
  const { can, canAll } = usePermissions()
  return {
    createCard: can('task.create'),
    editCard: can('task.update'),
    moveCard: can('task.move'),
    archiveCard: canAll('task.update', 'task.archive'),
    deleteCard: can('task.delete'),
    editScope: can('scope.update'),
    createScope: can('scope.create'),
    deleteScope: can('scope.delete'),
    editProject: can('project.update'),
    deleteProject: can('project.delete'),
    comment: can('comment.create'),
    attach: can('attachment.create'),
    removeAttachments: can('attachment.delete'),
    runAgents: can('ai.use'),
    writeDocuments: can('document.create'),
  }
}

export type ProjectAbilities = ReturnType<typeof useProjectAbilities>
