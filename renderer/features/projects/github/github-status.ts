import { useQuery } from '@tanstack/react-query'
import { getProjectGithubStatus } from '../../../api/github.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useProjectData } from '../page-context.ts'

/** With which repository the open project is linked. An answer for another project never shows here. */
export function useGithubStatus() {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const queryKey = ['project-github', orgSlug, wsSlug, projectId]
  const { data, error } = useQuery({
    queryKey,
    queryFn: () => getProjectGithubStatus(orgSlug, wsSlug, projectId),
  })
  return { status: data, error, reload: useLiveList(queryKey).reload }
}
