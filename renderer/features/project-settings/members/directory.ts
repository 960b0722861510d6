/*
 * Reads the members, agents and teams of the current workspace as three separate results, so one
 * failing leaves the others usable. Organisation and workspace are in the query keys, so each
 * workspace has its own cached lists.
 */
import { useQuery } from '@tanstack/react-query'
import { listAgents } from '../../../api/agents.ts'
import { listTeams } from '../../../api/teams.ts'
import { useWorkspaceMembers } from '../../../contexts/workspace-members.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useProjectData } from '../../projects/public.ts'

/** The people, agents and teams of the workspace, each read by itself; `error` tells of the first that failed. */
export function useDirectory() {
  const t = useText()
  const { orgSlug, wsSlug } = useProjectData()
  const members = useWorkspaceMembers(orgSlug, wsSlug)
  const agents = useQuery({ queryKey: ['agents', orgSlug, wsSlug], queryFn: () => listAgents(orgSlug, wsSlug) })
  const teams = useQuery({ queryKey: ['teams', orgSlug, wsSlug], queryFn: () => listTeams(orgSlug, wsSlug) })
  // The order is fixed, not by time: if agents and teams both fail, the agents' error is told.
  const failure = members.error ?? agents.error ?? teams.error
  return {
    members,
    agents,
    teams,
    error: failure && safeErrorMessage(failure, t('projectModals.workspaceDirectoryError')),
  }
}
