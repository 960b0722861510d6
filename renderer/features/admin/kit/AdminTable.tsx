import { ChevronRight } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import type { Listed } from '../../../ui/rows/lines.ts'
import { Table, type Column } from '../../../ui/rows/Table.tsx'
import { PagedPane } from './PagedPane.tsx'

interface Props<Row extends Listed> extends Omit<ComponentProps<typeof PagedPane<Row>>, 'children'> {
  label: string
  columns: readonly Column<Row>[]
  nameOf(row: Row): string
  onOpen(row: Row): void
  /** The row whose panel is open. */
  currentId?: string | undefined
  /** What can be done with a row; shows when it is pointed at or has the focus. */
  actionsOf?(row: Row): ReactNode
}

/** A paged list that fills its tab below the toolbar. A row opens the panel of its record. */
export const AdminTable = <Row extends Listed>({ list, empty, pagination, ...table }: Props<Row>) => (
  <PagedPane list={list} empty={empty} pagination={pagination}>
    {(rows) => <Table {...table} fadesIn rows={rows} place={list.place} rowHeight={52} />}
  </PagedPane>
)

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
