import { useState } from 'react'
import { AdminPeriodSelector } from '../kit/AdminPeriodSelector.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import type { AdminPeriod } from '../kit/periods.ts'
import type { AdminTabProps } from '../tabs.ts'

export default function AdminDashboardTab({ stats }: AdminTabProps) {
  const [period, setPeriod] = useState<AdminPeriod>('30d')
  return (
    <AdminTabPage tools={<AdminPeriodSelector value={period} onChange={setPeriod} />}>
      <AdminRetryBanner load={stats} />
    </AdminTabPage>
  )
}
