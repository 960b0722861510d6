import { useState } from 'react'
import { getAdminSiteStats } from '../../../api/admin.ts'
import type { AdminSiteStats } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { AdminAreaChart } from '../kit/AdminAreaChart.tsx'
import { AdminDonutChart } from '../kit/AdminDonutChart.tsx'
import { AdminLeaderboard } from '../kit/AdminLeaderboard.tsx'
import { AdminPeriodSelector } from '../kit/AdminPeriodSelector.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { joinByDate } from '../kit/chart-math.ts'
import { formatAdminPercent } from '../kit/format.ts'
import type { AdminPeriod } from '../kit/periods.ts'
import { Acquisition } from './Acquisition.tsx'
import { Loaded } from './Loaded.tsx'
import { usePeriodLoad } from './use-period-load.ts'
import { pageTypeName, sourceName } from './website-names.ts'
import { WebVitals } from './WebVitals.tsx'

const DONUT_HEIGHT = 300

function Summary({ summary, acquisition }: AdminSiteStats) {
  const t = useText()
  return (
    <div className="grid grid-cols-2 gap-3 *:justify-between @sm:grid-cols-3 @2xl:grid-cols-4 @4xl:grid-cols-7">
      <AdminStatCard label={t('admin.website.pageViews')} value={summary.pageViews} />
      <AdminStatCard label={t('admin.website.uniqueVisitors')} value={summary.uniqueVisitors} />
      <AdminStatCard label={t('admin.website.sessions')} value={summary.sessions} />
      <AdminStatCard label={t('admin.website.appClicks')} value={summary.appClicks} />
      <AdminStatCard label={t('admin.website.appClickRate')} value={formatAdminPercent(summary.appClickRate)} />
      <AdminStatCard label={t('admin.website.completedRegistrations')} value={summary.completedRegistrations} />
      <AdminStatCard
        label={t(acquisition ? 'admin.website.cohortRegistrationRate' : 'admin.website.registerConversionRate')}
        value={formatAdminPercent(summary.registerConversionRate)}
      />
    </div>
  )
}

function Charts({ series }: AdminSiteStats) {
  const t = useText()
  return (
    <div className="grid gap-3 @2xl:grid-cols-2">
      <AdminAreaChart
        title={t('admin.website.trafficSeries')}
        data={joinByDate(series.pageViewsByDay, series.uniqueVisitorsByDay)}
        labels={{ value: t('admin.website.pageViewsLabel'), value2: t('admin.website.uniqueVisitorsLabel') }}
        colors={{ value: '#22d3ee', value2: '#10b981' }}
      />
      <AdminAreaChart
        title={t('admin.website.conversionSeries')}
        data={joinByDate(series.appClicksByDay, series.completedRegistrationsByDay)}
        labels={{ value: t('admin.website.appClicksLabel'), value2: t('admin.website.completedRegistrationsLabel') }}
        colors={{ value: '#f59e0b', value2: '#8b5cf6' }}
      />
    </div>
  )
}

function Breakdowns({ breakdowns, leaderboards }: AdminSiteStats) {
  const t = useText()
  const sources = (shares: AdminSiteStats['breakdowns'][keyof AdminSiteStats['breakdowns']]) =>
    shares.map(({ name, value }) => ({ label: sourceName(name, t), value }))
  return (
    <>
      <div className="grid gap-3 @2xl:grid-cols-2">
        <AdminDonutChart
          title={t('admin.website.pageTypeBreakdown')}
          height={DONUT_HEIGHT}
          data={breakdowns.pageTypeBreakdown.map((slice) => ({ ...slice, name: pageTypeName(slice.name) }))}
        />
        <AdminDonutChart
          title={t('admin.website.localeBreakdown')}
          height={DONUT_HEIGHT}
          data={breakdowns.localeBreakdown}
        />
      </div>
      <div className="grid gap-3 @2xl:grid-cols-2">
        <AdminLeaderboard
          title={t('admin.website.topPages')}
          valueLabel={t('admin.website.pageViewsLabel')}
          entries={leaderboards.topPages.map(({ sublabel, ...page }) => ({
            ...page,
            ...(sublabel && { sublabel: pageTypeName(sublabel) }),
          }))}
        />
        <AdminLeaderboard
          title={t('admin.website.topCtas')}
          valueLabel={t('admin.website.appClicksLabel')}
          entries={leaderboards.topCtas}
        />
        <AdminLeaderboard
          title={t('admin.website.referrerBreakdown')}
          valueLabel={t('admin.website.sessions')}
          entries={sources(breakdowns.referrerBreakdown)}
        />
        <AdminLeaderboard
          title={t('admin.website.topLandingPages')}
          valueLabel={t('admin.website.appClicksLabel')}
          entries={leaderboards.topLandingPagesToAppClicks}
        />
        <AdminLeaderboard
          title={t('admin.website.campaignBreakdown')}
          valueLabel={t('admin.website.sessions')}
          entries={sources(breakdowns.utmCampaignBreakdown)}
        />
        <AdminLeaderboard
          title={t('admin.website.topSources')}
          valueLabel={t('admin.website.completedRegistrationsLabel')}
          entries={leaderboards.topSourcesToRegistrations.map((entry) => ({
            ...entry,
            label: sourceName(entry.label, t),
          }))}
        />
      </div>
    </>
  )
}

/** Who comes to the public website, and who goes on into the program. */
export default function AdminWebsiteTab() {
  const [period, setPeriod] = useState<AdminPeriod>('30d')
  const load = usePeriodLoad(
    'site',
    period,
    (from, to) => getAdminSiteStats(from, to),
    'admin.dashboard.websiteLoadError',
  )
  return (
    <AdminTabPage tools={<AdminPeriodSelector value={period} onChange={setPeriod} />}>
      <Loaded load={load}>
        {(stats) => (
          <>
            <Summary {...stats} />
            {stats.acquisition && <Acquisition {...stats.acquisition} />}
            <Charts {...stats} />
            <WebVitals {...stats.webVitals} />
            <Breakdowns {...stats} />
          </>
        )}
      </Loaded>
    </AdminTabPage>
  )
}
