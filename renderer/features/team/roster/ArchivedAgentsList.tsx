/*
 * Lists the archived agents in a fold and lets the user make them active again. The query fills
 * the list; a reactivation changes the agent on the server, takes it out of the same cached list
 * and then tells the parent. One agent is handled at a time, and a failure shows above the rows,
 * which stay as they were.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { listArchivedAgents, updateAgent, type Agent } from '../../../api/agents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { Button } from '../../../ui/Button.tsx'
import { changeOnce, newestIn } from '../../../ui/forms/change-once.ts'
import { formatDate } from '../../../ui/format/date-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { archivedKey } from '../data/team-data.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  onReactivated(): void
}

/** The agents that somebody put aside, with the way back. */
export function ArchivedAgentsList({ orgSlug, wsSlug, onReactivated }: Props) {
  const t = useText()
  // Shared by the query and the live list, which have to mean the same cache entry for a removed
  // row to vanish.
  const queryKey = archivedKey(orgSlug, wsSlug)
  const load = () => listArchivedAgents(orgSlug, wsSlug)
  // The empty default covers the time before the first answer, when nothing is drawn.
  const { data = [], error, refetch, isFetching } = useQuery({ queryKey, queryFn: load, refetchOnMount: 'always' })
  const list = useLiveList<Agent[]>(queryKey)
  const read = newestIn(list, load)
  // The id of the agent on its way back, or null. It marks one row as busy and disables the
  // buttons of the others.
  const [busyId, setBusyId] = useState<string | null>(null)
  const [failure, setFailure] = useState('')
  const reactivate = async (id: string) => {
    // The button of the busy row is not disabled, so a second press is stopped here.
    if (busyId) return
    setBusyId(id)
    setFailure('')
    try {
      await changeOnce(() => updateAgent(orgSlug, wsSlug, id, { status: 'active' }), {
        read,
        // The change counts as done once the archived list no longer holds the id.
        isDone: (all) => !all.some((agent) => agent.id === id),
      })
      // Removes the row without waiting for another load. It comes before onReactivated, so the
      // parent is told when this list is already right.
      list.change((all) => all.filter((agent) => agent.id !== id))
      onReactivated()
    } catch (reason) {
      setFailure(safeErrorMessage(reason, t('team.archived.reactivateError')))
    }
    // Reached after success and failure alike, as the catch above does not throw again. Without it
    // the other rows would stay disabled.
    setBusyId(null)
  }
  // With nothing to list, a load error offers another try, and otherwise the fold is left out
  // altogether. If rows are at hand, a failed reload keeps showing them.
  if (data.length === 0)
    return error ? (
      <RetryCallout onRetry={refetch} isRetrying={isFetching}>
        {safeErrorMessage(error, t('api.agents.fetchArchivedError'))}
      </RetryCallout>
    ) : null
  return (
    <Fold title={t('team.archived.title', { count: data.length })}>
      {failure && (
        <Callout tone="error" role="alert" className="mb-2">
          {failure}
        </Callout>
      )}
      <ul className="divide-y divide-line">
        {data.map(({ id, name, description, archivedAt }) => (
          <li key={id} className="flex min-h-13 items-center gap-3 py-2">
            <div className="min-w-0 flex-1">
              <p className="truncate font-medium">{name}</p>
              <p className="truncate text-xs leading-4.5 text-muted">
                {archivedAt &&
                  t('team.archived.archivedOn', {
                    date: formatDate(archivedAt, { day: 'numeric', month: 'short', year: 'numeric' }),
                  })}
                {description && ` · ${description}`}
              </p>
            </div>
            <Button
              variant="secondary"
              size="sm"
              aria-label={t('team.archived.reactivateAgent', { name })}
              aria-busy={busyId === id}
              disabled={busyId !== null && busyId !== id}
              onClick={() => void reactivate(id)}
            >
              {busyId === id && <Spinner />}
              {t('team.archived.reactivate')}
            </Button>
          </li>
        ))}
      </ul>
    </Fold>
  )
}
