import { useState } from 'react'
import type { AdminPage } from '../../../api/admin-records.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useAdminLoad, type AdminLoad } from '../data/use-admin-load.ts'

export const PAGE_SIZE = 20

export interface PagedList<Row> extends AdminLoad<AdminPage<Row>> {
  page: number
  pages: number
  setPage(page: number): void
  /** Names what is asked for: a table opens at its top under another name. */
  place: string
}

/**
 * A list of the platform, a page at a time. Other filters begin at page 1; a page that no longer exists, because its
 * last row was deleted, leads to the last one.
 */
export function usePagedList<Row>(
  name: string,
  filters: Readonly<Record<string, string>>,
  load: (page: number, signal: AbortSignal) => Promise<AdminPage<Row>>,
  fallback: TextKey,
): PagedList<Row> {
  const filtered = JSON.stringify(filters)
  const [chosen, setChosen] = useState({ filtered, page: 1 })
  const page = chosen.filtered === filtered ? chosen.page : 1
  const setPage = (next: number) => setChosen({ filtered, page: next })
  const list = useAdminLoad([name, filtered, page], (signal) => load(page, signal), fallback)
  const pages = Math.max(1, Math.ceil((list.data?.total ?? 0) / PAGE_SIZE))
  if (list.data && page > pages) setPage(pages)
  return { ...list, page, pages, setPage, place: `admin ${name} ${filtered} ${page}` }
}
