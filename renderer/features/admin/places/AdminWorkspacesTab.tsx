import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { listAdminWorkspaces, type AdminWorkspaceFilters } from '../../../api/admin.ts'
import type { AdminWorkspaceListItem, WorkspaceHealth } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useWidth } from '../../../ui/behaviour/useWidth.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import type { Column } from '../../../ui/rows/Table.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminHeader } from '../kit/AdminHeader.tsx'
import { AdminStatusBadge, HueBadge } from '../kit/AdminStatusBadge.tsx'
import { AdminTable, Onwards, TwoLines } from '../kit/AdminTable.tsx'
import { formatAdminDateTime, formatAdminEur } from '../kit/format.ts'
import { PAGE_SIZE, usePagedList } from '../kit/paged-list.ts'
import { SupportAccessButton } from '../kit/SupportAccessButton.tsx'

const ADMIN_WORKSPACE_HEALTH_FILTERS = [
  ['', 'admin.workspaces.filterAllHealth'],
  ['healthy', 'admin.workspaceDetail.health.healthy'],
  ['at_risk', 'admin.workspaceDetail.health.at_risk'],
  ['inactive', 'admin.workspaceDetail.health.inactive'],
] as const
const ADMIN_WORKSPACE_ISSUE_FILTERS = [
  ['', 'admin.workspaces.filterAllIssues'],
  ['failed_runs', 'admin.workspaces.filterFailedRuns'],
  ['tool_errors', 'admin.workspaces.filterToolErrors'],
] as const
type Issue = NonNullable<AdminWorkspaceFilters['issue']>

/** What went wrong in a workspace within 30 days. */
const adminWorkspaceIssueCount = (row: AdminWorkspaceListItem) =>
  row.failedAgentRunsLast30Days + row.toolErrorsLast30Days

function useColumns(openAi: (row: AdminWorkspaceListItem) => void): Column<AdminWorkspaceListItem>[] {
  const t = useText()
  const count = (id: string, title: string, of: (row: AdminWorkspaceListItem) => number) => ({
    id,
    title,
    width: [72, 88] as [number, number],
    atEnd: true,
    cell: (row: AdminWorkspaceListItem) => formatNumber(of(row)),
  })
  return [
    {
      id: 'workspace',
      title: t('admin.workspaces.workspace'),
      width: [220],
      cell: ({ name, slug, isPersonal }) => (
        <TwoLines
          first={
            <span className="flex items-center gap-2">
              <span className="truncate font-medium">{name}</span>
              {isPersonal && <Badge className="py-0.5">{t('admin.workspaceDetail.personalBadge')}</Badge>}
            </span>
          }
          second={<span className="font-mono">{slug}</span>}
        />
      ),
    },
    {
      id: 'organization',
      title: t('admin.workspaces.organization'),
      width: [136, 220],
      cell: ({ organization, owner }) => <TwoLines first={phrase(organization?.name)} second={owner?.email} />,
    },
    {
      id: 'health',
      title: t('admin.workspaces.health'),
      width: [100, 128],
      cell: ({ healthIndicator }) => <AdminStatusBadge status={healthIndicator} />,
    },
    count('members', t('admin.workspaces.members'), ({ memberCount }) => memberCount),
    count('projects', t('admin.workspaces.projects'), ({ projectCount }) => projectCount),
    {
      id: 'cards',
      title: t('admin.workspaces.cards'),
      width: [88, 112],
      atEnd: true,
      cell: ({ cardCount, completedCardCount }) => (
        <TwoLines
          first={formatNumber(cardCount)}
          second={t('admin.workspaces.completedCards', { count: completedCardCount })}
        />
      ),
    },
    {
      id: 'ai30d',
      title: t('admin.workspaces.ai30d'),
      width: [96, 120],
      atEnd: true,
      cell: (row) => (
        <button
          type="button"
          className="rounded-sm px-1.5 py-0.5 text-right transition hover:bg-press"
          onClick={() => openAi(row)}
        >
          <span className="sr-only">{t('admin.aiActivity.openForWorkspace', { name: row.name })}: </span>
          <TwoLines
            first={t('admin.workspaces.aiCalls', { count: row.aiCallsLast30Days ?? 0 })}
            second={formatAdminEur(row.aiCostLast30Days)}
          />
        </button>
      ),
    },
    {
      id: 'issues',
      title: t('admin.workspaces.issues'),
      width: [72, 88],
      atEnd: true,
      cell: (row) => {
        const issues = adminWorkspaceIssueCount(row)
        if (issues === 0) return <span className="text-faint">0</span>
        return (
          <HueBadge hue="amber" icon={<TriangleAlert aria-hidden />}>
            {formatNumber(issues)}
          </HueBadge>
        )
      },
    },
    {
      id: 'lastActivity',
      title: t('admin.workspaces.lastActivity'),
      width: [188, 200],
      atEnd: true,
      cell: ({ lastActivityAt }) => <Onwards>{formatAdminDateTime(lastActivityAt)}</Onwards>,
    },
  ]
}

/** What makes way in a small window, one after the other. The panel of a workspace has all of it. */
const YIELDING = ['projects', 'members', 'cards', 'ai30d']

function fitting<Row>(columns: readonly Column<Row>[], room: number) {
  let shown = columns
  for (const id of YIELDING)
    if (shown.reduce((sum, { width }) => sum + (width?.[0] ?? 0), 0) > room)
      shown = shown.filter((column) => column.id !== id)
  return shown
}

/** Every workspace of the platform, with how it fares. */
export default function AdminWorkspacesTab() {
  const t = useText()
  const panels = useOpenPanels()
  const [search, setSearch] = useState('')
  const [health, setHealth] = useState<WorkspaceHealth | ''>('')
  const [issue, setIssue] = useState<Issue>('')
  const list = usePagedList(
    'workspaces',
    { search, health, issue },
    (page, signal) => listAdminWorkspaces(page, PAGE_SIZE, { search, health, issue }, { signal }),
    'api.admin.fetchWorkspacesError',
  )
  const columns = useColumns(({ id, name }) => panels.replaceByWorkspaceAi(id, name))
  const top = panels.stack.at(-1)
  const [element, width] = useWidth<HTMLDivElement>()
  return (
    <>
      <AdminHeader />
      <Toolbar>
        <SearchField
          value={search}
          onChange={setSearch}
          label={t('admin.workspaces.searchPlaceholder')}
          className="w-80"
        />
        <SelectField<WorkspaceHealth | ''>
          ariaLabel={t('admin.workspaces.healthPlaceholder')}
          placeholder={t('admin.workspaces.healthPlaceholder')}
          value={health}
          options={ADMIN_WORKSPACE_HEALTH_FILTERS.map(([value, label]) => ({ value, label: t(label) }))}
          triggerClassName="quillon-input quillon-input-compact"
          className="w-44"
          onChange={setHealth}
        />
        <SelectField<Issue>
          ariaLabel={t('admin.workspaces.issuePlaceholder')}
          placeholder={t('admin.workspaces.issuePlaceholder')}
          value={issue}
          options={ADMIN_WORKSPACE_ISSUE_FILTERS.map(([value, label]) => ({ value, label: t(label) }))}
          triggerClassName="quillon-input quillon-input-compact"
          className="w-52"
          onChange={setIssue}
        />
      </Toolbar>
      <div ref={element} className="flex min-h-0 flex-1 flex-col">
        <AdminTable
          label={t('admin.nav.workspaces')}
          list={list}
          columns={fitting(columns, width)}
          nameOf={({ name }) => name}
          currentId={top?.type.startsWith('admin-workspace') ? top.id : undefined}
          onOpen={({ id, name }) => panels.replaceByWorkspace(id, name)}
          actionsOf={({ id }) => <SupportAccessButton compact workspaceId={id} />}
          empty={{ title: t('admin.workspaces.emptyTitle'), description: t('admin.workspaces.emptyDescription') }}
          pagination="admin.workspaces.pagination"
        />
      </div>
    </>
  )
}
