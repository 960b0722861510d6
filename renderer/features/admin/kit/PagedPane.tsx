import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { PageBar } from '../../../ui/layout/PageBar.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { AdminRetryBanner } from './AdminRetryBanner.tsx'
import type { PagedList } from './paged-list.ts'
import { RowsLoading } from './RowsLoading.tsx'

interface Props<Row> {
  list: PagedList<Row>
  empty: { title: string; description?: string }
  /** With `page`, `totalPages` and `total`. */
  pagination: TextKey
  /** How many there are shows also where one page has them all. */
  showsTotal?: boolean
  children(rows: readonly Row[]): ReactNode
}

/** One page of a list: on its way, there, empty, or why it is not; below it the way to the others. */
export function PagedPane<Row>({ list, empty, pagination, showsTotal = false, children }: Props<Row>) {
  const t = useText()
  const { data, error, isLoading, page, pages, total, setPage } = list
  return (
    <>
      {error && (
        <div className="p-4">
          <AdminRetryBanner load={list} />
        </div>
      )}
      <div className="flex min-h-0 flex-1 flex-col">
        {isLoading && <RowsLoading rows={5} />}
        {data && (data.data.length > 0 ? children(data.data) : <PaneEmpty {...empty} />)}
      </div>
      <PageBar
        page={page}
        pages={pages}
        summary={t(pagination, { page, totalPages: pages, total: formatNumber(total) })}
        label={`${page} / ${pages}`}
        previous={t('common.previous')}
        next={t('common.next')}
        // A hurried person goes on at once: a page that is left is not asked for any more.
        isLoading={false}
        isAlways={showsTotal && total > 0}
        onChange={setPage}
      />
    </>
  )
}
