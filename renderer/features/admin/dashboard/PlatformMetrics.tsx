import { Activity, TrendingUp } from 'lucide-react'
import { getAdminGrowthStats, getAdminUsageStats } from '../../../api/admin.ts'
import type { AdminGrowthStats, AdminUsageStats } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminAreaChart } from '../kit/AdminAreaChart.tsx'
import { AdminLeaderboard } from '../kit/AdminLeaderboard.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { FiguresLoading } from '../kit/FiguresLoading.tsx'
import { adminOrgLabel, formatAdminPercent } from '../kit/format.ts'
import { adminPeriodRange, type AdminPeriod } from '../kit/periods.ts'

const toPoints = (days: readonly { date: string; count: number }[]) =>
  days.map(({ date, count }) => ({ date, value: count }))

function Growth({ signups, newOrgs, retention }: AdminGrowthStats) {
  const t = useText()
  return (
    <section className="grid gap-2">
      <SectionHeading
        level={3}
        icon={<TrendingUp aria-hidden className="text-indigo" />}
        title={t('admin.dashboard.growth')}
      />
      <div className="grid gap-3 @2xl:grid-cols-2">
        <AdminAreaChart
          title={t('admin.dashboard.signups')}
          data={toPoints(signups)}
          labels={{ value: t('admin.dashboard.signups') }}
        />
        <AdminAreaChart
          title={t('admin.dashboard.newOrganizations')}
          data={toPoints(newOrgs)}
          labels={{ value: t('admin.dashboard.organizations') }}
          colors={{ value: '#10b981' }}
        />
      </div>
      <div className="grid w-full max-w-80 gap-1 pt-1">
        <AdminStatCard label={t('admin.dashboard.retention')} value={formatAdminPercent(retention?.retentionRate)} />
        <p className="px-1 text-xs text-muted">
          {t('admin.dashboard.retentionDetail', {
            active: retention?.activeInPeriod ?? '—',
            total: retention?.totalRegistered ?? '—',
          })}
        </p>
      </div>
    </section>
  )
}

function Usage({ aiCredits, cards, topOrgsByActivity }: AdminUsageStats) {
  const t = useText()
  return (
    <section className="grid gap-2">
      <SectionHeading
        level={3}
        icon={<Activity aria-hidden className="text-violet" />}
        title={t('admin.dashboard.usage')}
      />
      <div className="grid gap-3 @2xl:grid-cols-2">
        <AdminAreaChart
          title={t('admin.dashboard.aiCredits')}
          data={aiCredits.map(({ date, creditsCharged }) => ({ date, value: creditsCharged }))}
          labels={{ value: t('admin.dashboard.credits') }}
          colors={{ value: '#a78bfa' }}
        />
        <AdminAreaChart
          title={t('admin.dashboard.cards')}
          data={cards.map(({ date, created, completed }) => ({ date, value: created, value2: completed }))}
          labels={{ value: t('admin.dashboard.cardsCreated'), value2: t('admin.dashboard.cardsCompleted') }}
        />
      </div>
      <div className="pt-1">
        <AdminLeaderboard
          title={t('admin.dashboard.topOrgsByActivity')}
          valueLabel={t('admin.dashboard.activity')}
          entries={topOrgsByActivity.map(
            ({ organizationId, organizationName, isPersonal, ownerDisplay, activityCount }) => ({
              id: organizationId,
              label: adminOrgLabel(organizationName, isPersonal, ownerDisplay),
              value: activityCount,
            }),
          )}
        />
      </div>
    </section>
  )
}

/** How the platform grows and what is done on it, in the chosen period. One without the other would mislead. */
export function PlatformMetrics({ period }: { period: AdminPeriod }) {
  const t = useText()
  const load = useAdminLoad(
    ['metrics', period],
    async (signal) => {
      const range = adminPeriodRange(period)
      const [growth, usage] = await Promise.all([
        getAdminGrowthStats(range.period, range.from, range.to, { signal }),
        getAdminUsageStats(range.from, range.to, { signal }),
      ])
      return { growth, usage }
    },
    'admin.dashboard.metricsLoadError',
  )
  return (
    <>
      <AdminRetryBanner load={load} part={`${t('admin.dashboard.growth')}, ${t('admin.dashboard.usage')}`} />
      {load.isLoading && <FiguresLoading />}
      {load.data && (
        <>
          <Growth {...load.data.growth} />
          <Usage {...load.data.usage} />
        </>
      )}
    </>
  )
}
