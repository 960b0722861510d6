import { getAdminWorkspaceSupportSummary } from '../../../api/admin.ts'
import type { AdminWorkspaceSupportSummary } from '../../../api/admin-records.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { HueBadge } from '../kit/AdminStatusBadge.tsx'
import { formatAdminDateTime, formatAdminEur } from '../kit/format.ts'
import { PanelFact, PanelSection } from '../kit/PanelParts.tsx'

const HEALTH_HUES: Partial<Record<string, 'emerald' | 'amber' | 'rose'>> = {
  healthy: 'emerald',
  at_risk: 'amber',
  inactive: 'rose',
}

/** How a workspace fares, as the cloud judges it. */
const AdminWorkspaceHealthBadge = ({ health }: { health: string }) => (
  <HueBadge hue={HEALTH_HUES[health] ?? 'slate'}>{textFor(`admin.workspaceDetail.health.${health}`, health)}</HueBadge>
)

const ID_SHOWN = 8

function RecentIssues({ recentAgentFailures, recentToolErrors }: AdminWorkspaceSupportSummary) {
  const t = useText()
  const issues = [
    ...recentAgentFailures.map(({ id, createdAt }) => ({
      id: `run ${id}`,
      said: `${t('admin.workspaceDetail.supportAgentRun')} #${id.slice(0, ID_SHOWN)}`,
      createdAt,
    })),
    ...recentToolErrors.map(({ id, toolId, status, createdAt }) => ({
      id: `tool ${id}`,
      said: phrase(toolId, ' · ', status),
      createdAt,
    })),
  ]
  return (
    <div className="mt-3">
      <h4 className="text-xs leading-6 font-semibold text-muted">{t('admin.workspaceDetail.supportRecentIssues')}</h4>
      {issues.length === 0 && <p className="text-muted">{t('admin.workspaceDetail.supportNoRecentIssues')}</p>}
      <ul>
        {issues.map(({ id, said, createdAt }) => (
          <li key={id} className="flex min-h-7 items-center gap-3">
            <span className="min-w-0 flex-1 truncate select-text">{said}</span>
            <span className="shrink-0 text-xs text-muted tabular-nums">{formatAdminDateTime(createdAt)}</span>
          </li>
        ))}
      </ul>
    </div>
  )
}

/** What somebody who helps has to know first. */
export function WorkspaceSupport({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const load = useAdminLoad(
    ['workspace-support', workspaceId],
    () => getAdminWorkspaceSupportSummary(workspaceId),
    'admin.workspaceDetail.supportSummaryLoadError',
  )
  const summary = load.data
  return (
    <PanelSection
      title={t('admin.workspaceDetail.supportTitle')}
      aside={summary && <AdminWorkspaceHealthBadge health={summary.healthIndicator} />}
    >
      <p className="-mt-1 mb-2 text-xs leading-4.5 text-muted">{t('admin.workspaceDetail.supportSubtitle')}</p>
      <AdminRetryBanner load={load} />
      {load.isLoading && (
        <div role="status" aria-label={t('common.loading')} className="grid gap-3">
          <Skeleton className="h-20" />
          <Skeleton className="h-20" />
        </div>
      )}
      {summary && (
        <>
          <dl className="grid grid-cols-2 gap-3">
            <PanelFact label={t('admin.workspaceDetail.supportLastActivity')}>
              {formatAdminDateTime(summary.lastActivityAt)}
            </PanelFact>
            <PanelFact label={t('admin.workspaceDetail.supportAiCost30d')}>
              {formatAdminEur(summary.usage.aiCostLast30Days)}
            </PanelFact>
            <PanelFact label={t('admin.workspaceDetail.supportCards')}>
              {formatNumber(summary.usage.completedCardCount)} / {formatNumber(summary.usage.cardCount)}
            </PanelFact>
            <PanelFact label={t('admin.workspaceDetail.supportMembers')}>
              {formatNumber(summary.usage.memberCount)}
            </PanelFact>
          </dl>
          <div className="mt-3 grid grid-cols-2 gap-3">
            <AdminStatCard
              label={t('admin.workspaceDetail.supportAgentFailures')}
              value={summary.recentAgentFailures.length}
            />
            <AdminStatCard
              label={t('admin.workspaceDetail.supportToolErrors')}
              value={summary.recentToolErrors.length}
            />
          </div>
          <RecentIssues {...summary} />
        </>
      )}
    </PanelSection>
  )
}
