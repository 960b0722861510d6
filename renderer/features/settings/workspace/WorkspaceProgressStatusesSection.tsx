/*
 * Loads the progress statuses of a workspace and hands them to the shared editor. The query cache
 * holds the one copy that is shown: the first load, the editor's own reads and the answers to its
 * saves all end up there. A failure without data takes the whole pane, while one that comes after
 * a successful load shows above the editor, which stays usable.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { listWorkspaceProgressStatuses, updateWorkspaceProgressStatuses } from '../../../api/progress-statuses.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { ProgressStatusesEditor } from '../../project-settings/public.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  readOnly: boolean
}

/** The steps that cards go through, for every project without steps of its own. */
export function WorkspaceProgressStatusesSection({ orgSlug, wsSlug, readOnly }: Props) {
  const t = useText()
  const queries = useQueryClient()
  // Reads and writes of the cache must use this same key, or the editor would not get what was
  // just saved.
  const queryKey = ['workspace-progress-statuses', orgSlug, wsSlug]
  const { data, error, isFetching, refetch } = useQuery({
    queryKey,
    queryFn: () => listWorkspaceProgressStatuses(orgSlug, wsSlug),
    refetchOnMount: 'always',
    refetchOnWindowFocus: true,
  })
  const failure = error ? safeErrorMessage(error, t('progressStatuses.error')) : ''
  // Until the workspace's own are here there is nothing to edit: whatever stood in their place would replace them.
  if (!data) return failure ? <PaneFailed description={failure} onRetry={refetch} /> : <PaneLoading />
  return (
    <div className="grid gap-4">
      {failure && (
        <RetryCallout onRetry={refetch} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      <ProgressStatusesEditor
        statuses={data}
        variant="workspace"
        owner={`${orgSlug}/${wsSlug}`}
        readOnly={readOnly}
        onRead={async () => {
          // Asked directly and not through refetch, which by default resolves even when the query
          // fails. Here a failure reaches the editor as a rejection.
          const newest = await listWorkspaceProgressStatuses(orgSlug, wsSlug)
          queries.setQueryData(queryKey, newest)
          return newest
        }}
        onSave={async (statuses) => {
          // The cache gets what the cloud answered, not what was sent. If the update fails,
          // nothing is written and the old list stays.
          queries.setQueryData(queryKey, await updateWorkspaceProgressStatuses(orgSlug, wsSlug, statuses))
        }}
      />
    </div>
  )
}
