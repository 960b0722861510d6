import { useQuery } from '@tanstack/react-query'
import { listWorkspaceInvitations, type WorkspaceInvitation } from '../../../api/workspaces.ts'
import { useLiveList } from '../../../core/live-list.ts'

const keyOf = (orgSlug: string, wsSlug: string) => ['workspace-invitations', orgSlug, wsSlug]

export const useInvitations = (orgSlug: string, wsSlug: string) =>
  useQuery({
    queryKey: keyOf(orgSlug, wsSlug),
    queryFn: () => listWorkspaceInvitations(orgSlug, wsSlug),
    refetchOnMount: 'always',
  })

export const useInvitationChanges = (orgSlug: string, wsSlug: string) =>
  useLiveList<WorkspaceInvitation[]>(keyOf(orgSlug, wsSlug))
