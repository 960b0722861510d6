import { Globe } from 'lucide-react'
import { getAdminSiteStats } from '../../../api/admin.ts'
import type { AdminSiteStats } from '../../../api/admin-records.ts'
import { useAdmin } from '../../../contexts/admin-tab.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminAreaChart } from '../kit/AdminAreaChart.tsx'
import { AdminLeaderboard } from '../kit/AdminLeaderboard.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { joinByDate } from '../kit/chart-math.ts'
import { FiguresLoading } from '../kit/FiguresLoading.tsx'
import { adminPeriodRange, periodLabel, type AdminPeriod } from '../kit/periods.ts'

const TOP_PAGES = 5

function Figures({ summary, series, leaderboards }: AdminSiteStats) {
  const t = useText()
  return (
    <>
      <div className="grid gap-3 *:justify-between @sm:grid-cols-2 @2xl:grid-cols-4">
        <AdminStatCard label={t('admin.website.pageViews')} value={summary.pageViews} />
        <AdminStatCard label={t('admin.website.uniqueVisitors')} value={summary.uniqueVisitors} />
        <AdminStatCard label={t('admin.website.appClicks')} value={summary.appClicks} />
        <AdminStatCard label={t('admin.website.completedRegistrations')} value={summary.completedRegistrations} />
      </div>
      <div className="grid gap-3 @2xl:grid-cols-2">
        <AdminAreaChart
          title={t('admin.website.websiteTraffic')}
          data={joinByDate(series.pageViewsByDay, series.appClicksByDay)}
          labels={{ value: t('admin.website.pageViewsLabel'), value2: t('admin.website.appClicksLabel') }}
          colors={{ value: '#22d3ee', value2: '#f59e0b' }}
        />
        <AdminLeaderboard
          title={t('admin.website.topPages')}
          valueLabel={t('admin.website.pageViewsLabel')}
          entries={leaderboards.topPages.slice(0, TOP_PAGES)}
        />
      </div>
    </>
  )
}

/** The public website in the chosen period. */
export function WebsiteSummary({ period }: { period: AdminPeriod }) {
  const t = useText()
  const { setAdminTab } = useAdmin()
  const load = useAdminLoad(
    ['site', period],
    (signal) => {
      const { from, to } = adminPeriodRange(period)
      return getAdminSiteStats(from, to, { signal })
    },
    'admin.dashboard.websiteLoadError',
  )
  return (
    <section className="grid gap-2">
      <SectionHeading
        level={3}
        icon={<Globe aria-hidden className="text-cyan" />}
        title={t('admin.website.selectedPeriod', { period: t(periodLabel(period)) })}
      >
        <Button variant="ghost" size="sm" onClick={() => setAdminTab('website')}>
          {t('admin.website.openTab')}
        </Button>
      </SectionHeading>
      <div className="grid gap-3">
        <AdminRetryBanner load={load} />
        {load.isLoading && <FiguresLoading />}
        {load.data && <Figures {...load.data} />}
      </div>
    </section>
  )
}
