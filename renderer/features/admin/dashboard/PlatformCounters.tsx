import {
  Boxes,
  Building2,
  CircleAlert,
  Euro,
  FolderKanban,
  MoonStar,
  TriangleAlert,
  UserCheck,
  UsersRound,
  Wrench,
  Zap,
  type LucideIcon,
} from 'lucide-react'
import type { AdminStats } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { formatAdminEur } from '../kit/format.ts'

const COUNTERS: readonly [TextKey, LucideIcon, (stats: AdminStats) => number | string][] = [
  ['admin.dashboard.users', UsersRound, ({ totalUsers }) => totalUsers],
  ['admin.dashboard.organizations', Building2, ({ totalOrgs }) => totalOrgs],
  ['admin.dashboard.workspaces', Boxes, ({ totalWorkspaces }) => totalWorkspaces],
  ['admin.dashboard.projects', FolderKanban, ({ totalProjects }) => totalProjects],
  ['admin.dashboard.activeUsers7Days', UserCheck, ({ activeUsers7Days }) => activeUsers7Days],
  ['admin.dashboard.activeUsers30Days', UserCheck, ({ activeUsers30Days }) => activeUsers30Days],
  ['admin.dashboard.aiCost30Days', Euro, ({ aiCostLast30Days }) => formatAdminEur(aiCostLast30Days)],
  [
    'admin.dashboard.aiCacheHitRate30Days',
    Zap,
    ({ aiCacheHitRateLast30Days }) => formatPercent(Math.round(aiCacheHitRateLast30Days * 100)),
  ],
  ['admin.dashboard.atRiskOrgs', TriangleAlert, ({ atRiskOrgs }) => atRiskOrgs],
  ['admin.dashboard.inactiveOrgs', MoonStar, ({ inactiveOrgs }) => inactiveOrgs],
  ['admin.dashboard.failedAgentRuns30Days', Wrench, ({ failedAgentRunsLast30Days }) => failedAgentRunsLast30Days],
  ['admin.dashboard.criticalAlerts', CircleAlert, ({ criticalAlerts }) => criticalAlerts],
]

/** What there is on the platform, whatever the chosen period. */
export function PlatformCounters({ stats }: { stats: AdminStats }) {
  const t = useText()
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('admin.dashboard.metrics')} />
      <div ref={fadeIn} className="grid gap-3 *:justify-between @sm:grid-cols-2 @2xl:grid-cols-4">
        {COUNTERS.map(([label, Icon, valueOf]) => (
          <AdminStatCard key={label} label={t(label)} value={valueOf(stats)} icon={<Icon aria-hidden />} />
        ))}
      </div>
    </section>
  )
}
