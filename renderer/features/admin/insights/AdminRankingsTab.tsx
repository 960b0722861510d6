import { useState, type ReactNode } from 'react'
import { getAdminRankings } from '../../../api/admin.ts'
import { useText } from '../../../core/i18n.ts'
import { AdminLeaderboard } from '../kit/AdminLeaderboard.tsx'
import { AdminPeriodSelector } from '../kit/AdminPeriodSelector.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { adminOrgLabel } from '../kit/format.ts'
import type { AdminPeriod } from '../kit/periods.ts'
import { Loaded } from './Loaded.tsx'
import { usePeriodLoad } from './use-period-load.ts'

const MOST = 10

const Column = ({ title, dot, children }: { title: string; dot: string; children: ReactNode }) => (
  <section className="grid content-start gap-2">
    <h3 className="flex items-center gap-2 font-semibold">
      <span aria-hidden className={`size-2 rounded-full ${dot}`} />
      {title}
    </h3>
    {children}
  </section>
)

/** Who does most with the platform. */
export default function AdminRankingsTab() {
  const t = useText()
  const [period, setPeriod] = useState<AdminPeriod>('30d')
  const load = usePeriodLoad(
    'rankings',
    period,
    (from, to) => getAdminRankings(MOST, from, to),
    'api.admin.fetchRankingsError',
  )
  return (
    <AdminTabPage tools={<AdminPeriodSelector value={period} onChange={setPeriod} />}>
      <Loaded load={load}>
        {({ topOrgsByCards, topActiveUsers, topActiveProjects }) => (
          <div className="grid gap-4 @2xl:grid-cols-3">
            <Column title={t('admin.rankings.organizations')} dot="bg-amber">
              <AdminLeaderboard
                title={t('admin.rankings.topOrgsTasks')}
                valueLabel={t('admin.rankings.tasks')}
                entries={topOrgsByCards.map(({ orgId, orgName, isPersonal, ownerDisplay, count }) => ({
                  id: orgId,
                  label: adminOrgLabel(orgName, isPersonal, ownerDisplay),
                  value: count,
                }))}
              />
            </Column>
            <Column title={t('admin.rankings.users')} dot="bg-blue">
              <AdminLeaderboard
                title={t('admin.rankings.topUsersActivity')}
                valueLabel={t('admin.rankings.activities')}
                entries={topActiveUsers.map(({ userId, name, email, count }) => ({
                  id: userId,
                  label: name || email,
                  value: count,
                }))}
              />
            </Column>
            <Column title={t('admin.rankings.projects')} dot="bg-violet">
              <AdminLeaderboard
                title={t('admin.rankings.topProjectsActivity')}
                valueLabel={t('admin.rankings.activities')}
                entries={topActiveProjects.map((project) => ({
                  id: project.projectId,
                  label: project.projectName,
                  sublabel: adminOrgLabel(project.orgName, project.orgIsPersonal, project.orgOwnerDisplay),
                  value: project.count,
                }))}
              />
            </Column>
          </div>
        )}
      </Loaded>
    </AdminTabPage>
  )
}
