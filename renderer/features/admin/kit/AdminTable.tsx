import { useState, type ComponentProps, type ReactNode } from 'react'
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
export function AdminTable<Row extends Listed>({ list, empty, pagination, showsTotal = false, ...table }: Props<Row>) {
  // What was seen before is there at once.
  const [wasKnown] = useState(list.data !== undefined)
  return (
    <PagedPane list={list} empty={empty} pagination={pagination} showsTotal={showsTotal}>
      {(rows) => <Table {...table} fadesIn={!wasKnown} rows={rows} place={list.place} rowHeight={52} />}
    </PagedPane>
  )
}

// A table of twenty rows has hundreds of elements, and each takes its time to be drawn: none too many.

/** Two lines in one cell: what counts, and what belongs to it. */
export const TwoLines = ({ first, second }: { first: ReactNode; second: ReactNode }) => (
  <>
    <span className="block truncate leading-4.5">{first}</span>
    <span className="block truncate text-xs leading-4.5 text-muted">{second}</span>
  </>
)

/** Ends the last cell of a row: there is more behind it. */
export const Onwards = ({ children }: { children: ReactNode }) => (
  <span className="flex items-center justify-end gap-3 after:mr-1 after:size-1.25 after:shrink-0 after:rotate-45 after:border-t after:border-r after:border-faint">
    {children}
  </span>
)
