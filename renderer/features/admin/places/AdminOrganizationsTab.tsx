/*
 * Lists organizations page by page with a text search. The search state feeds `usePagedList`,
 * whose result `AdminTable` draws with the columns from `useColumns`. Choosing a row replaces what
 * the panel stack shows, and the top of that stack in turn marks the current row. The list can
 * only be looked at: it passes no row actions to the table.
 */
import { useState } from 'react'
import { listAdminOrganizations } from '../../../api/admin.ts'
import type { AdminOrganizationListItem } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import type { Column } from '../../../ui/rows/Table.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminHeader } from '../kit/AdminHeader.tsx'
import { AdminTable, Onwards, TwoLines } from '../kit/AdminTable.tsx'
import { formatAdminDate } from '../kit/format.ts'
import { PAGE_SIZE, usePagedList } from '../kit/paged-list.ts'

/**
 * A hook and not a constant, because the titles and the badge come from `useText`, which can only
 * be called while rendering.
 */
function useColumns(): Column<AdminOrganizationListItem>[] {
  const t = useText()
  return [
    {
      id: 'name',
      title: t('admin.organizations.name'),
      width: [150],
      cell: ({ name }) => <span className="font-medium">{name}</span>,
    },
    {
      id: 'slug',
      title: t('admin.organizations.slug'),
      width: [100, 200],
      cell: ({ slug }) => <span className="font-mono text-xs text-muted">{slug}</span>,
    },
    {
      id: 'owner',
      title: t('admin.organizations.owner'),
      width: [148, 260],
      // Only the name falls back to a dash; the email is passed on as it is, so an owner without a
      // name can still be told by the second line.
      cell: ({ ownerName, ownerEmail }) => <TwoLines first={ownerName || '—'} second={ownerEmail} />,
    },
    {
      id: 'members',
      title: t('admin.organizations.members'),
      width: [80, 104],
      atEnd: true,
      cell: ({ memberCount }) => formatNumber(memberCount),
    },
    {
      id: 'workspaces',
      title: t('admin.organizations.workspaces'),
      width: [92, 136],
      atEnd: true,
      cell: ({ workspaceCount }) => formatNumber(workspaceCount),
    },
    {
      id: 'createdAt',
      title: t('admin.organizations.createdAt'),
      width: [94, 120],
      atEnd: true,
      cell: ({ createdAt }) => formatAdminDate(createdAt),
    },
    {
      id: 'personal',
      title: t('admin.organizations.personal'),
      width: [124, 140],
      atEnd: true,
      // `Onwards` wraps the cell even when there is no badge, so whatever it adds to the end of
      // the row does not depend on `isPersonal`.
      cell: ({ isPersonal }) => <Onwards>{isPersonal && <Badge>{t('admin.organizations.personal')}</Badge>}</Onwards>,
    },
  ]
}

/** Every organization of the platform, people's own ones too. */
export default function AdminOrganizationsTab() {
  const t = useText()
  const panels = useOpenPanels()
  const [search, setSearch] = useState('')
  // `search` is both part of the list's description and an argument of the call; the two must stay
  // in step. The signal is passed through so that a request can be aborted.
  const list = usePagedList(
    'organizations',
    { search },
    (page, signal) => listAdminOrganizations(page, PAGE_SIZE, search, { signal }),
    'api.admin.fetchOrganizationsError',
  )
  const columns = useColumns()
  // A workspace or user panel on top leaves every row unmarked, even if an organization's panel
  // lies beneath it.
  const top = panels.stack.at(-1)
  return (
    <>
      <AdminHeader />
      <Toolbar>
        <SearchField
          value={search}
          onChange={setSearch}
          label={t('admin.organizations.searchPlaceholder')}
          className="w-80"
        />
      </Toolbar>
      <AdminTable
        label={t('admin.nav.organizations')}
        list={list}
        columns={columns}
        nameOf={({ name }) => name}
        currentId={top?.type === 'admin-org' ? top.id : undefined}
        onOpen={({ id }) => panels.replaceByOrganization(id)}
        empty={{ title: t('admin.organizations.emptyTitle') }}
        pagination="admin.organizations.pagination"
      />
    </>
  )
}
