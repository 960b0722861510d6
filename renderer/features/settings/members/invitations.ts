import { useQuery } from '@tanstack/react-query'
import { listWorkspaceInvitations, type WorkspaceInvitation } from '../../../api/workspaces.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { newestIn } from '../../../ui/forms/change-once.ts'

const keyOf = (orgSlug: string, wsSlug: string) => ['workspace-invitations', orgSlug, wsSlug]

export const useInvitations = (orgSlug: string, wsSlug: string) =>
  useQuery({
    queryKey: keyOf(orgSlug, wsSlug),
    queryFn: () => listWorkspaceInvitations(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })

export function useInvitationChanges(orgSlug: string, wsSlug: string) {
  const list = useLiveList<WorkspaceInvitation[]>(keyOf(orgSlug, wsSlug))
  return { ...list, read: newestIn(list, () => listWorkspaceInvitations(orgSlug, wsSlug)) }
}
