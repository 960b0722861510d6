/*
 * Lists errors with their counts, status tabs, filters and pages. One call of `useErrorIssues`
 * holds the whole state, and the parts below get it handed down as `issues`, so filters, list and
 * page bar speak of the same question. A change goes back through `filter`, `setSearch` or
 * `setPage`, and the answer returns as `shown`, which is what gets drawn, and `data`, whose
 * absence marks the rows as waiting for an answer. Opening a row puts its issue into the panel at
 * the side.
 */
import { CircleCheck, RefreshCw, SearchX } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PageBar } from '../../../ui/layout/PageBar.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { AdminHeader } from '../kit/AdminHeader.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { formatAdminCount } from '../kit/format.ts'
import { AdminErrorIssueRow } from './AdminErrorIssueRow.tsx'
import { useErrorIssues } from './data.ts'
import {
  ERROR_ISSUE_SOURCES,
  ERROR_ISSUE_STATUS_LABELS,
  ERROR_ISSUE_STATUSES,
  SEVERITIES,
  ERROR_ISSUE_SORT_LABELS,
} from './vocabulary.ts'

/**
 * Taken from the hook itself, so the parts below follow whatever it returns without a second list
 * of its fields.
 */
type Issues = ReturnType<typeof useErrorIssues>

function Filters({ issues }: { issues: Issues }) {
  const t = useText()
  // Each select passes on only the field that it changes. The search text goes its own way through
  // `setSearch`, and its field shows `issues.search`, not `filters.q`.
  const { filters, filter, shown } = issues
  const look = { triggerClassName: 'quillon-input quillon-input-compact', className: 'w-44' }
  return (
    <Toolbar>
      <SearchField
        value={issues.search}
        onChange={issues.setSearch}
        label={t('admin.errors.searchPlaceholder')}
        className="w-56"
      />
      <SelectField<string>
        {...look}
        ariaLabel={t('admin.errors.severityFilter')}
        value={filters.severity}
        options={SEVERITIES.map(([value, label]) => ({ value, label: t(label) }))}
        onChange={(severity) => filter({ severity })}
      />
      <SelectField<string>
        {...look}
        ariaLabel={t('admin.errors.sourceFilter')}
        value={filters.source}
        options={[
          { value: '', label: t('admin.errors.allSources') },
          ...Object.entries(ERROR_ISSUE_SOURCES).map(([value, { label }]) => {
            // A source that has no count, or a count of 0, gets no badge: spreading the falsy
            // value adds nothing to the option. A count of 3 adds `badge`.
            const count = shown?.sourceCounts?.[value]
            return { value, label: t(label), ...(count && { badge: formatAdminCount(count) }) }
          }),
        ]}
        onChange={(source) => filter({ source })}
      />
      <SelectField<string>
        {...look}
        ariaLabel={t('admin.errors.sortLabel')}
        value={filters.sort}
        options={ERROR_ISSUE_SORT_LABELS.map(([value, label]) => ({ value, label: t(label) }))}
        onChange={(sort) => filter({ sort })}
      />
    </Toolbar>
  )
}

function Found({ issues }: { issues: Issues }) {
  const t = useText()
  const panels = useOpenPanels()
  const { shown, data, filters, isFetching } = issues
  // The last panel of the stack. Its id marks a row as current only if it is an error's panel;
  // with a user or workspace on top, no row is marked.
  const top = panels.stack.at(-1)
  // Placeholder rows stand only while something is being fetched. After a failed first load there
  // is nothing here, and the retry banner of the tab has the space to itself.
  if (!shown) return isFetching && <PaneLoading rows={4} />
  if (!shown.items.length) {
    const { status, q, source, severity } = filters
    // Good news is told only where the filters allow it: open errors, with no search, no source
    // and not just warnings. With the status 'open' and a search for 'timeout', an empty list
    // means merely that nothing matched, so the neutral text shows.
    const isAllClear = status === 'open' && !q && !source && severity !== 'warning'
    return isAllClear ? (
      <PaneEmpty
        icon={<CircleCheck aria-hidden className="text-success" />}
        title={t('admin.errors.emptyTitle')}
        description={t('admin.errors.emptyHint')}
      />
    ) : (
      <PaneEmpty icon={<SearchX aria-hidden />} title={t('admin.errors.noResults')} />
    )
  }
  // Rows may still be in `shown` while `data` is undefined. They stay in place, dimmed and marked
  // as busy, so the list doesn't jump to a loading state. The row that is opened goes along as
  // `data`, which lets the panel show it before its own load ends.
  return (
    <div aria-busy={!data} className={`min-h-0 flex-1 transition-opacity ${data ? '' : 'opacity-60'}`}>
      <List
        fadesIn
        label={t('admin.errors.title')}
        rows={shown.items}
        nameOf={({ sampleMessage }) => sampleMessage}
        rowHeight="auto"
        takesFocus
        place={`admin errors ${JSON.stringify(filters)}`}
        currentId={top?.type === 'admin-error-issue' ? top.id : undefined}
        onOpen={(issue) =>
          panels.replace({ type: 'admin-error-issue', id: issue.id, title: t('admin.errors.detailTitle'), data: issue })
        }
      >
        {(issue) => <AdminErrorIssueRow issue={issue} />}
      </List>
    </div>
  )
}

/** Every error that people or agents met, by its cause. */
export default function AdminErrorsTab() {
  const t = useText()
  const issues = useErrorIssues()
  const { shown, pages, filters, isFetching, reload } = issues
  // Undefined until something has loaded. The cards then show a dash, and since they use `??`, a
  // real count of 0 still appears as 0.
  const counts = shown?.statusCounts
  // The count for the tab of all statuses, summed here from the counts of each: 3, 5 and 2 make
  // 10. It stays undefined without counts, and the tab below tests for exactly that, so a sum of 0
  // is shown and not taken for missing.
  const all = counts && ERROR_ISSUE_STATUSES.reduce((sum, status) => sum + counts[status], 0)
  return (
    <>
      <AdminHeader>
        <IconButton
          icon={<RefreshCw className={isFetching ? 'animate-spin' : ''} />}
          label={t('admin.errors.refresh')}
          disabled={isFetching}
          onClick={() => void reload()}
        />
      </AdminHeader>
      <div className="grid shrink-0 gap-3 px-4 pt-3 pb-1">
        <div className="grid grid-cols-3 gap-3">
          <AdminStatCard label={t('admin.errors.statOpen')} value={counts?.open ?? '—'} />
          <AdminStatCard label={t('admin.errors.statLast24h')} value={shown?.openSeenLast24h ?? '—'} />
          <AdminStatCard label={t('admin.errors.statResolved')} value={counts?.resolved ?? '—'} />
        </div>
      </div>
      <Tabs
        label={t('admin.errors.statusFilter')}
        current={filters.status}
        onChange={(status) => issues.filter({ status })}
        tabs={[
          ...ERROR_ISSUE_STATUSES.map((status) => ({
            id: status as string,
            label: t(ERROR_ISSUE_STATUS_LABELS[status]!),
            count: counts && formatAdminCount(counts[status]),
          })),
          {
            id: 'all',
            label: t('admin.errors.statusAll'),
            count: all === undefined ? undefined : formatAdminCount(all),
          },
        ]}
      />
      <Filters issues={issues} />
      {issues.error && (
        <div className="p-4">
          <AdminRetryBanner load={issues} />
        </div>
      )}
      <Found issues={issues} />
      <PageBar
        page={shown?.page ?? 1}
        pages={pages}
        label={t('admin.errors.pageOf', { page: shown?.page ?? 1, total: pages })}
        previous={t('admin.errors.previousPage')}
        next={t('admin.errors.nextPage')}
        isLoading={!issues.data}
        onChange={issues.setPage}
      />
    </>
  )
}
