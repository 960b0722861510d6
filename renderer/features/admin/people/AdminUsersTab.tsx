/*
 * Lists accounts page by page, with a search, an activity filter, and a way to open or delete each
 * one. Search text and filter live in local state and feed `usePagedList`, whose result
 * `AdminTable` draws with the columns built here. Opening a row goes through the shared panel
 * stack, and the top of that stack decides which row is marked as current. Deleting puts the row
 * into `doomed`, which opens `DeleteUserDialog`; its callbacks then clear that state, close the
 * panel if needed and reload the list.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { listAdminUsers } from '../../../api/admin.ts'
import type { AdminUserSummary } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { Column } from '../../../ui/rows/Table.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminHeader } from '../kit/AdminHeader.tsx'
import { AdminStatusBadge } from '../kit/AdminStatusBadge.tsx'
import { AdminTable, Onwards } from '../kit/AdminTable.tsx'
import { activityStatus, formatAdminDate } from '../kit/format.ts'
import { PAGE_SIZE, usePagedList } from '../kit/paged-list.ts'
import { DeleteUserDialog } from './DeleteUserDialog.tsx'

/**
 * Each pair holds the value handed to `listAdminUsers` and the text key of its label. `as const`
 * keeps the keys as literals instead of widening them to plain strings.
 */
const ADMIN_USER_ACTIVITY_FILTERS = [
  ['', 'admin.users.filterAll'],
  ['active', 'admin.users.filterActive'],
  ['inactive', 'admin.users.filterInactive'],
  ['dormant', 'admin.users.filterDormant'],
] as const

function useColumns(): Column<AdminUserSummary>[] {
  const t = useText()
  // One moment shared by all rows, so that two accounts in the same render are never judged
  // against different times.
  const now = useNow('minute')
  return [
    {
      id: 'user',
      title: t('admin.users.user'),
      width: [160, 240],
      // A nameless account shows a dash here instead of its email, since the next column holds the
      // email anyway.
      cell: ({ id, name, email }) => (
        <span className="flex items-center gap-2.5">
          <UserAvatar name={name} email={email} seed={id} size="lg" />
          <span className="truncate font-medium">{name || '—'}</span>
        </span>
      ),
    },
    { id: 'email', title: t('admin.users.email'), width: [160], cell: ({ email }) => email },
    {
      id: 'orgs',
      title: t('admin.users.orgs'),
      width: [98, 120],
      atEnd: true,
      cell: ({ orgCount }) => formatNumber(orgCount),
    },
    {
      id: 'workspaces',
      title: t('admin.users.workspaces'),
      width: [90, 120],
      atEnd: true,
      cell: ({ workspaceCount }) => formatNumber(workspaceCount),
    },
    {
      id: 'lastLogin',
      title: t('admin.users.lastLogin'),
      width: [94, 140],
      atEnd: true,
      cell: ({ lastLoginAt }) => formatAdminDate(lastLoginAt),
    },
    {
      id: 'lastActivity',
      title: t('admin.users.lastActivity'),
      width: [94, 140],
      atEnd: true,
      cell: ({ lastActiveAt }) => formatAdminDate(lastActiveAt),
    },
    {
      id: 'status',
      title: t('admin.users.status'),
      width: [112, 140],
      atEnd: true,
      // The status is worked out from `lastActiveAt` and `now`, not read from a field of the row.
      cell: ({ lastActiveAt }) => (
        <Onwards>
          <AdminStatusBadge status={activityStatus(lastActiveAt, now)} />
        </Onwards>
      ),
    },
  ]
}

/** Everybody who has an account on the platform. */
export default function AdminUsersTab() {
  const t = useText()
  const panels = useOpenPanels()
  const [search, setSearch] = useState('')
  const [activity, setActivity] = useState<string>('')
  // Holds the whole row, not just its id, so the dialog can still name the account after the list
  // has moved to another page.
  const [doomed, setDoomed] = useState<AdminUserSummary | null>(null)
  // The filters stand twice, in the second argument and in the call itself. A new filter has to be
  // added to both, so that the list is described by the same values it is fetched with.
  const list = usePagedList(
    'users',
    { search, activity },
    (page, signal) => listAdminUsers(page, PAGE_SIZE, search, activity, { signal }),
    'api.admin.fetchUsersError',
  )
  const columns = useColumns()
  // Undefined while no panel is open. If an organization's panel lies on top of a user's, no row
  // is marked.
  const top = panels.stack.at(-1)
  // `onClose` clears `doomed` only if it still holds the id being closed: when a deletion of A
  // ends after B was picked, B's question stays open.
  return (
    <>
      <AdminHeader />
      <Toolbar>
        <SearchField value={search} onChange={setSearch} label={t('admin.users.searchPlaceholder')} className="w-80" />
        <SelectField
          ariaLabel={t('admin.users.activityPlaceholder')}
          placeholder={t('admin.users.activityPlaceholder')}
          value={activity}
          options={ADMIN_USER_ACTIVITY_FILTERS.map(([value, label]) => ({ value, label: t(label) }))}
          triggerClassName="quillon-input quillon-input-compact"
          className="w-44"
          onChange={setActivity}
        />
      </Toolbar>
      <AdminTable
        label={t('admin.nav.users')}
        list={list}
        columns={columns}
        nameOf={({ name, email }) => name || email}
        currentId={top?.type === 'admin-user' ? top.id : undefined}
        onOpen={({ id }) => panels.replaceByUser(id)}
        actionsOf={(user) => (
          <IconButton
            icon={<Trash2 />}
            size="sm"
            label={t('admin.users.deleteUser', { name: user.name || user.email })}
            className="hover:text-error"
            onClick={() => setDoomed(user)}
          />
        )}
        empty={{ title: t('admin.users.emptyTitle'), description: t('admin.users.emptyDescription') }}
        pagination="admin.users.pagination"
      />
      <DeleteUserDialog
        user={doomed}
        onClose={(id) => setDoomed((now) => (now?.id === id ? null : now))}
        onDeleted={(id) => {
          // `closeAll` empties the whole stack, so it is called only when the deleted account's
          // own panel is on top.
          if (top?.type === 'admin-user' && top.id === id) panels.closeAll()
          void list.reload()
        }}
      />
    </>
  )
}
