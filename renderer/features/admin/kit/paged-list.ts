import { useEffectEvent, useLayoutEffect, useState } from 'react'
import type { AdminPage } from '../../../api/admin-records.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useAdminLoad, type AdminLoad } from '../data/use-admin-load.ts'

export const PAGE_SIZE = 20

export interface PagedList<Row> extends AdminLoad<AdminPage<Row>> {
  page: number
  pages: number
  /** Of all pages. */
  total: number
  setPage(page: number): void
  /** Names what is asked for: a table opens at its top under another name. */
  place: string
}

interface Asked {
  /** Names the whole list, with what narrows it down. */
  list: string
  page: number
  setPage(page: number): void
}

/** Some lists say themselves how many pages they have. */
type Answer<Row> = AdminPage<Row> & { pages?: number }

/**
 * Adds the other pages to the one that was loaded. How many there are stays known while another one is on its way, so
 * that the bar stays under the hand that leads through them. A page that no longer exists, because its last row was
 * deleted, leads to the last one.
 */
export function usePages<Row>(load: AdminLoad<Answer<Row>>, { list, page, setPage }: Asked): PagedList<Row> {
  const [known, setKnown] = useState<{ list: string; answer: Answer<Row> }>()
  if (load.data && load.data !== known?.answer) setKnown({ list, answer: load.data })
  const answer = load.data ?? (known?.list === list ? known.answer : undefined)
  const total = answer?.total ?? 0
  const pages = answer?.pages ?? Math.ceil(total / PAGE_SIZE)
  const last = Math.max(1, pages)
  const isPast = load.data !== undefined && page > last
  const goBack = useEffectEvent(() => setPage(last))
  // Before the empty page is painted.
  useLayoutEffect(() => {
    if (isPast) goBack()
  }, [isPast])
  return { ...load, page, pages, total, setPage, place: `admin ${list} ${page}` }
}

/** A list of the platform, a page at a time. Other filters begin at page 1. */
export function usePagedList<Row>(
  name: string,
  filters: Readonly<Record<string, string>>,
  load: (page: number, signal: AbortSignal) => Promise<AdminPage<Row>>,
  fallback: TextKey,
): PagedList<Row> {
  const filtered = JSON.stringify(filters)
  const [chosen, setChosen] = useState({ filtered, page: 1 })
  const page = chosen.filtered === filtered ? chosen.page : 1
  return usePages(
    useAdminLoad([name, filtered, page], (signal) => load(page, signal), fallback),
    { list: `${name} ${filtered}`, page, setPage: (next) => setChosen({ filtered, page: next }) },
  )
}
