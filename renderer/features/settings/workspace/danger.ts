import { useQuery } from '@tanstack/react-query'
import { listWorkspaceMembers, type Workspace } from '../../../api/workspaces.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useAskedPanel, useSettingsPanel } from '../frame/panel.ts'

/**
 * Who may leave a workspace and who may delete it, and which of the two questions is open. The last owner stays; where
 * nobody can count them, the cloud decides.
 */
export function useDanger(orgSlug: string, { slug: wsSlug, isPersonal }: Workspace, isShown: boolean) {
  const { isOwner } = usePermissions()
  const isAsked = useAskedPanel() === 'leave-workspace'
  const { data, isError, isFetching } = useQuery({
    queryKey: ['workspace-owner-count', orgSlug, wsSlug],
    queryFn: async () =>
      (await listWorkspaceMembers(orgSlug, wsSlug, true)).filter(({ roleSlug }) => roleSlug === 'owner').length,
    enabled: isOwner && (isShown || isAsked),
    staleTime: 0,
    gcTime: 0,
  })
  const isCounted = data !== undefined && !isFetching && !isError
  /** Undefined while it isn't known. */
  const mayLeave = !isOwner || isError || (isCounted ? data > 1 : undefined)
  const mayDelete = isOwner && !isPersonal
  const questions = useSettingsPanel((panel) => {
    if (panel === 'leave-workspace') return mayLeave
    return panel === 'delete-workspace' && mayDelete
  })
  return { ...questions, isOwner, isSoleOwner: isOwner && isCounted && data === 1, mayLeave, mayDelete }
}

export type Danger = ReturnType<typeof useDanger>
