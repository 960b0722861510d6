import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { AdminPeriodSelector } from '../kit/AdminPeriodSelector.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import type { AdminPeriod } from '../kit/periods.ts'
import type { AdminTabProps } from '../tabs.ts'
import { PlatformCounters } from './PlatformCounters.tsx'
import { PlatformMetrics } from './PlatformMetrics.tsx'
import { RecentSignUps } from './RecentSignUps.tsx'
import { WebsiteSummary } from './WebsiteSummary.tsx'

/** How the platform fares: each part loads, fails and is tried again by itself. */
export default function AdminDashboardTab({ stats }: AdminTabProps) {
  const t = useText()
  const [period, setPeriod] = useState<AdminPeriod>('30d')
  return (
    <AdminTabPage tools={<AdminPeriodSelector value={period} onChange={setPeriod} />}>
      <WebsiteSummary period={period} />
      {stats.data && <PlatformCounters stats={stats.data} />}
      <AdminRetryBanner load={stats} part={t('admin.dashboard.metrics')} />
      <PlatformMetrics period={period} />
      <RecentSignUps period={period} />
    </AdminTabPage>
  )
}
