import { useQuery } from '@tanstack/react-query'
import type { AgentStats } from '../../../api/agents.ts'
import { listAgentHistory, type Agent } from '../../../api/agents.ts'
import type { Team } from '../../../api/teams.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { formatDollars } from '../../../ui/format/number-format.ts'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { percent } from '../memory/vocabulary.ts'
import MemberTeamsSection from '../teams/MemberTeamsSection.tsx'
import { EntryStatus } from './HistoryEntry.tsx'

interface Place {
  agentId: string
  orgSlug: string
  wsSlug: string
}

const HEALTH = { healthy: 'text-success', warning: 'text-warning', critical: 'text-error' }
const RECENT = 5

function Figures({ stats }: { stats: AgentStats }) {
  const t = useText()
  const { user } = useAuth()
  return (
    <div className="grid grid-cols-2 gap-3">
      <FigureTile label={t('team.detail.missions')} value={stats.missionCount} />
      <FigureTile label={t('team.detail.successRate')} value={stats.missionCount ? percent(stats.successRate) : '—'} />
      {user?.isSuperAdmin && <FigureTile label={t('team.detail.cost')} value={formatDollars(stats.costThisMonth)} />}
      <FigureTile
        label={t('team.detail.health')}
        value={
          <span className={`inline-flex items-center gap-2 text-lg ${HEALTH[stats.health] ?? HEALTH.healthy}`}>
            <i aria-hidden className="size-2 rounded-full bg-current" />
            {t(`team.detail.healthStatus.${stats.health}`)}
          </span>
        }
      />
    </div>
  )
}

function RecentMissions({ agentId, orgSlug, wsSlug, onShowAll }: Place & { onShowAll(): void }) {
  const t = useText()
  const { data, error, isPending, refetch } = useQuery({
    queryKey: ['agent-history', orgSlug, wsSlug, agentId, 0, RECENT],
    queryFn: () => listAgentHistory(orgSlug, wsSlug, agentId, 0, RECENT),
  })
  const message = error && safeErrorMessage(error, t('api.agents.fetchHistoryFailed'))
  const items = data?.items ?? []
  return (
    <section>
      <SectionHeading title={t('team.detail.recentMissions')} level={3}>
        {items.length === RECENT && !error && (
          <Button variant="ghost" size="sm" onClick={onShowAll}>
            {t('team.detail.viewAllMissions')}
          </Button>
        )}
      </SectionHeading>
      {isPending ? (
        <PaneLoading rows={3} />
      ) : message && items.length === 0 ? (
        <PaneFailed description={message} onRetry={refetch} />
      ) : items.length === 0 ? (
        <p className="text-muted">{t('team.detail.noMissions')}</p>
      ) : (
        <>
          {message && (
            <RetryCallout tone="warning" onRetry={refetch}>
              {message}
            </RetryCallout>
          )}
          <ul>
            {items.map(({ id, status, summary, startedAt }) => (
              <li key={id} className="flex h-10 min-w-0 items-center gap-3 border-t border-line first:border-t-0">
                <EntryStatus status={status} />
                <span className="min-w-0 flex-1 truncate">{summary}</span>
                <time className="text-xs text-muted tabular-nums">{formatDate(startedAt)}</time>
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}

interface Props extends Place {
  agent: Agent | undefined
  stats: AgentStats | undefined
  isLoading: boolean
  /** Why there are no figures. */
  error: string
  onRetry(): Promise<unknown>
  onShowAll(): void
  teams?: readonly Team[] | undefined
  onTeamsUpdated?: (() => void) | undefined
}

/** What an agent has achieved lately, and the teams that it works in. */
export function AgentOverviewTab({ agent, stats, isLoading, error, onRetry, teams, onTeamsUpdated, ...props }: Props) {
  const { agentId, orgSlug, wsSlug, onShowAll } = props
  return (
    <div className="grid gap-5">
      {stats ? (
        <Figures stats={stats} />
      ) : isLoading ? (
        <PaneLoading />
      ) : (
        <PaneFailed description={error} onRetry={onRetry} />
      )}
      <RecentMissions agentId={agentId} orgSlug={orgSlug} wsSlug={wsSlug} onShowAll={onShowAll} />
      {agent && teams && teams.length > 0 && onTeamsUpdated && (
        <div className="border-t border-line pt-4">
          <MemberTeamsSection
            userId={agent.userId}
            teams={teams}
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            onUpdated={onTeamsUpdated}
          />
        </div>
      )}
    </div>
  )
}
