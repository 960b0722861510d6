import { useQuery, useQueryClient } from '@tanstack/react-query'
import { getProjectGithubStatus, type GithubConnectionStatus } from '../../../api/github.ts'
import { liveList } from '../../../core/live-list.ts'
import { useProjectData } from '../page-context.ts'

/** With which repository the open project is linked. An answer for another project never shows here. */
export function useGithubStatus() {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const queries = useQueryClient()
  const queryKey = ['project-github', orgSlug, wsSlug, projectId]
  const { data, error } = useQuery({
    queryKey,
    queryFn: () => getProjectGithubStatus(orgSlug, wsSlug, projectId),
  })
  return {
    status: data,
    /** Why nothing is known. */
    error: data ? null : error,
    /** Settles with what is known then. */
    async reload() {
      await liveList(queries, queryKey).reload()
      return queries.getQueryData<GithubConnectionStatus>(queryKey)
    },
  }
}
