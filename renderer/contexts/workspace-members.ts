import { useQuery, useQueryClient } from '@tanstack/react-query'
import { listTeams } from '../api/teams.ts'
import { listWorkspaceMembers, type WorkspaceMember } from '../api/workspaces.ts'
import { tellPage } from '../api/page-events.ts'
import { liveList } from '../core/live-list.ts'
import { rolesKey } from './member-rights.ts'

/** The one list of a workspace's members, people and agents alike. */
export const membersKey = (orgSlug: string, wsSlug: string) => ['workspace-members', orgSlug, wsSlug]

export const useWorkspaceMembers = (orgSlug: string, wsSlug: string) =>
  useQuery({
    queryKey: membersKey(orgSlug, wsSlug),
    queryFn: () => listWorkspaceMembers(orgSlug, wsSlug, true),
    refetchOnMount: 'always',
    // No event tells of what others change.
    refetchOnWindowFocus: true,
  })

/** The one list of a workspace's teams, each with its members. */
export const useWorkspaceTeams = (orgSlug: string, wsSlug: string) =>
  useQuery({
    queryKey: ['teams', orgSlug, wsSlug],
    queryFn: () => listTeams(orgSlug, wsSlug),
    refetchOnMount: 'always',
    refetchOnWindowFocus: true,
  })

/** For whoever has changed who belongs to the workspace, or as what: every screen that lists them hears of it. */
export function useRosterChanges(orgSlug: string, wsSlug: string) {
  const queries = useQueryClient()
  const members = liveList<WorkspaceMember[]>(queries, membersKey(orgSlug, wsSlug))
  return {
    /** Shows what the cloud has said, before the list is read again. */
    members,
    announce() {
      members.refresh()
      // A role tells how many hold it.
      liveList(queries, rolesKey(orgSlug, wsSlug)).refresh()
      tellPage('quillon:workspace-roster-updated', { orgSlug, wsSlug })
    },
  }
}
