import { ChevronLeft, ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import type { Listed } from '../../../ui/rows/lines.ts'
import { Table, type Column } from '../../../ui/rows/Table.tsx'
import { AdminRetryBanner } from './AdminRetryBanner.tsx'
import { PAGE_SIZE, type PagedList } from './paged-list.ts'

interface Props<Row extends Listed> {
  label: string
  list: PagedList<Row>
  columns: readonly Column<Row>[]
  nameOf(row: Row): string
  onOpen(row: Row): void
  /** The row whose panel is open. */
  currentId?: string | undefined
  /** What can be done with a row; shows when it is pointed at or has the focus. */
  actionsOf?(row: Row): ReactNode
  empty: { title: string; description?: string }
  /** With `page`, `totalPages` and `total`. */
  pagination: TextKey
}

/** Leads through the pages of a list. */
export function PageBar({ list, text }: { list: PagedList<unknown>; text: TextKey }) {
  const t = useText()
  const { page, pages, setPage } = list
  const total = formatNumber(list.data?.total ?? 0)
  return (
    <footer className="flex min-h-10 shrink-0 items-center gap-1 border-t border-line px-4 text-xs text-muted tabular-nums">
      <span className="mr-auto">{t(text, { page, totalPages: pages, total })}</span>
      <IconButton
        icon={<ChevronLeft />}
        label={t('common.previous')}
        size="sm"
        disabled={page <= 1}
        onClick={() => setPage(page - 1)}
      />
      <span>
        {page} / {pages}
      </span>
      <IconButton
        icon={<ChevronRight />}
        label={t('common.next')}
        size="sm"
        disabled={page >= pages}
        onClick={() => setPage(page + 1)}
      />
    </footer>
  )
}

/** A paged list that fills its tab below the toolbar. A row opens the panel of its record. */
export function AdminTable<Row extends Listed>({ list, empty, pagination, ...table }: Props<Row>) {
  const rows = list.data?.data ?? []
  return (
    <>
      {list.error && (
        <div className="p-4">
          <AdminRetryBanner load={list} />
        </div>
      )}
      {list.isLoading && (
        // An answer that comes at once must not blink at each letter of a search.
        <div aria-busy className="animate-fade-in [animation-delay:200ms]">
          <PaneLoading rows={5} />
        </div>
      )}
      {list.data && (
        <div className="min-h-0 flex-1">
          {rows.length > 0 ? (
            <Table {...table} fadesIn rows={rows} place={list.place} rowHeight={52} />
          ) : (
            <PaneEmpty {...empty} />
          )}
        </div>
      )}
      {list.data && list.data.total > PAGE_SIZE && <PageBar list={list as PagedList<unknown>} text={pagination} />}
    </>
  )
}

/** Two lines in one cell: what counts, and what belongs to it. */
export const TwoLines = ({ first, second }: { first: ReactNode; second: ReactNode }) => (
  <span className="block min-w-0 leading-4.5">
    <span className="block truncate">{first}</span>
    <span className="block truncate text-xs text-muted">{second}</span>
  </span>
)

/** Ends the last cell of a row: there is more behind it. */
export const Onwards = ({ children }: { children: ReactNode }) => (
  <span className="flex items-center justify-end gap-2">
    <span className="min-w-0 truncate">{children}</span>
    <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
  </span>
)
