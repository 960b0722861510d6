import { useQuery } from '@tanstack/react-query'
import { listAgents } from '../../../api/agents.ts'
import { listProjectScopes } from '../../../api/scopes.ts'
import { useWorkspaceMembers } from '../../../contexts/workspace-members.ts'
import { createGate } from '../../../core/gate.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'

const AT_ONCE = 6
/** Boards come and go rarely, and a workspace may have hundreds of projects. */
const FRESH_MS = 5 * 60_000

/** The projects of the workspace, and their boards as soon as somebody needs them. */
export function useRoutingDirectory(orgSlug: string, wsSlug: string, needsScopes: boolean) {
  const t = useText()
  const { projects, isLoading, loadFailed, failure, reload } = useProjectList()
  const ids = projects.map(({ id }) => id)
  const scopes = useQuery({
    queryKey: ['workspace-scopes', orgSlug, wsSlug, ids],
    async queryFn() {
      const gate = createGate(AT_ONCE)
      return (await Promise.all(ids.map((id) => gate(() => listProjectScopes(orgSlug, wsSlug, id))))).flat()
    },
    enabled: needsScopes && !isLoading && !loadFailed,
    staleTime: FRESH_MS,
  })
  const error = loadFailed
    ? safeErrorMessage(failure?.error, t('api.projects.fetchError'))
    : scopes.error
      ? safeErrorMessage(scopes.error, t('api.scopes.fetchError'))
      : ''
  return {
    projects,
    scopes: scopes.data ?? [],
    isLoading,
    error,
    retry: () => (loadFailed ? reload() : void scopes.refetch()),
  }
}

/** Why the steps of a workflow can't be given to everybody who works here. */
export function usePeopleFailure(orgSlug: string, wsSlug: string) {
  const t = useText()
  const members = useWorkspaceMembers(orgSlug, wsSlug)
  const agents = useQuery({ queryKey: ['agents', orgSlug, wsSlug], queryFn: () => listAgents(orgSlug, wsSlug) })
  const failure = agents.error ?? members.error
  return failure && safeErrorMessage(failure, t('pipelines.editor.directoryLoadFailed'))
}
