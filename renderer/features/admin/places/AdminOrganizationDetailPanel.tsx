/*
 * Loads one organization by its id and shows its state, usage, members and workspaces in an admin
 * side panel. `PanelContent` receives the load and calls the child function with the record once
 * there is one; `Support` gets the same record spread into props, so both draw on a single fetch.
 * Member rows are left to `MemberRows`, while workspace rows open their panel through
 * `useOpenPanels`. Nothing here changes data, so no reload is wired up.
 */
import { MousePointerClick } from 'lucide-react'
import { getAdminOrganization } from '../../../api/admin.ts'
import type { AdminOrganizationDetail } from '../../../api/admin-records.ts'
import type { PanelProps } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { useOpenPanels } from '../data/open-panels.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { AdminStatusBadge } from '../kit/AdminStatusBadge.tsx'
import { formatAdminDate, formatAdminDateTime, formatAdminEur } from '../kit/format.ts'
import { MemberRows } from '../kit/MemberRows.tsx'
import { PanelContent } from '../kit/PanelContent.tsx'
import { PanelFact, PanelRow, PanelSection } from '../kit/PanelParts.tsx'

/**
 * A digest for support work, built from values that partly appear again further down: the health
 * badge and the 30-day AI cost come from the same fields as those in the main panel. Workspaces
 * and members are counted from the arrays themselves, so these numbers agree with the section
 * headings as long as both use `length`.
 */
function Support({ healthIndicator, lastActivityAt, usage, workspaces, members }: AdminOrganizationDetail) {
  const t = useText()
  // The hint about opening a workspace appears under the same condition as the workspace section
  // below it. If one condition changes, the other has to follow, or the hint would point to rows
  // that are not there.
  return (
    <PanelSection title={t('admin.orgDetail.support')}>
      <p className="-mt-1 mb-2 text-xs leading-4.5 text-muted">{t('admin.orgDetail.supportHint')}</p>
      <dl className="grid grid-cols-2 gap-3">
        <PanelFact label={t('admin.orgDetail.supportHealth')}>
          <AdminStatusBadge status={healthIndicator} />
        </PanelFact>
        <PanelFact label={t('admin.orgDetail.supportLastActivity')}>{formatAdminDateTime(lastActivityAt)}</PanelFact>
        <PanelFact label={t('admin.orgDetail.supportAiCost30d')}>{formatAdminEur(usage?.aiCostLast30Days)}</PanelFact>
        <PanelFact label={t('admin.orgDetail.supportWorkspaces')}>{formatNumber(workspaces.length)}</PanelFact>
        <PanelFact label={t('admin.orgDetail.supportMembers')}>{formatNumber(members.length)}</PanelFact>
      </dl>
      {workspaces.length > 0 && (
        <p className="mt-2 flex items-center gap-1.5 text-xs text-muted">
          <MousePointerClick size={14} aria-hidden className="shrink-0" />
          {t('admin.orgDetail.supportOpenWorkspaceHint')}
        </p>
      )}
    </PanelSection>
  )
}

/** One organization: how it fares, who belongs to it, and its workspaces. */
export default function AdminOrganizationDetailPanel({ id }: PanelProps) {
  const t = useText()
  const panels = useOpenPanels()
  // The word `organization` in the key keeps this record apart from a user or workspace with the
  // same id, since the other detail panels build their keys in the same way.
  const load = useAdminLoad(['organization', id], () => getAdminOrganization(id), 'api.admin.fetchOrgDetailError')
  // The header stands outside `PanelContent` and takes a fixed title, so it does not depend on the
  // record having arrived.
  return (
    <>
      <PanelHeader title={t('admin.organizations.detailTitle')} />
      <PanelContent load={load} missing={t('admin.orgDetail.notFound')}>
        {(organization) => {
          // The record is taken apart for the sections below but also kept whole, because
          // `Support` needs it for the spread, including `lastActivityAt`, which is not picked out
          // here.
          const { name, slug, healthIndicator, usage, members, workspaces } = organization
          // `usage` may be absent. The two card counts then reach `AdminStatCard` as undefined,
          // while the cost goes through `formatAdminEur` first. Empty lists lose their section,
          // yet `Support` still counts them: with 3 members and no workspaces it shows 3 and 0,
          // the member section is headed with 3, and both the hint and the workspace section are
          // left out.
          return (
            <>
              <div>
                <div className="flex items-center gap-2">
                  <h3 className="truncate text-lg leading-6 font-semibold">{name}</h3>
                  <AdminStatusBadge status={healthIndicator} />
                </div>
                <p className="truncate font-mono text-xs leading-5 text-muted select-text">{slug}</p>
              </div>
              <Support {...organization} />
              <PanelSection title={t('admin.orgDetail.usage')}>
                <div className="grid grid-cols-2 gap-3">
                  <AdminStatCard label={t('admin.orgDetail.cards')} value={usage?.totalCards} />
                  <AdminStatCard label={t('admin.orgDetail.completed')} value={usage?.completedCards} />
                  <AdminStatCard label={t('admin.orgDetail.aiCost')} value={formatAdminEur(usage?.aiCostLast30Days)} />
                </div>
              </PanelSection>
              {members.length > 0 && (
                <PanelSection title={t('admin.orgDetail.members', { count: members.length })}>
                  <MemberRows members={members} openLabel="admin.orgDetail.openMemberAria" />
                </PanelSection>
              )}
              {workspaces.length > 0 && (
                <PanelSection title={t('admin.orgDetail.workspaces', { count: workspaces.length })}>
                  {workspaces.map((workspace) => (
                    <PanelRow
                      key={workspace.id}
                      label={t('admin.orgDetail.openWorkspaceAria', { name: workspace.name })}
                      onOpen={() => panels.openWorkspace(workspace.id, workspace.name)}
                    >
                      <span className="min-w-0 flex-1 truncate">
                        {workspace.name}{' '}
                        <span className="text-muted">
                          {t('admin.orgDetail.memberCount', { count: workspace.memberCount })}
                        </span>
                      </span>
                      <span className="shrink-0 text-xs text-muted tabular-nums">
                        {formatAdminDate(workspace.createdAt)}
                      </span>
                    </PanelRow>
                  ))}
                </PanelSection>
              )}
            </>
          )
        }}
      </PanelContent>
    </>
  )
}
