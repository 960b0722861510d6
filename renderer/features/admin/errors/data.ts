import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import {
  fetchAdminErrorIssue,
  listAdminErrorIssues,
  updateAdminErrorIssue,
  type AdminErrorIssueDetail,
  type AdminErrorIssuePage,
} from '../../../api/error-issues.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'

const ERROR_ISSUES_PAGE_SIZE = 50
const SEARCH_MS = 300

const FIRST_FILTERS = { status: 'open', source: '', severity: 'error', sort: 'lastSeen', q: '', page: 1 }
type Filters = typeof FIRST_FILTERS

/** One page of the errors, and what narrows them down. The last answer stays until the next has come. */
export function useErrorIssues() {
  const [filters, setFilters] = useState<Filters>(FIRST_FILTERS)
  const [search, setSearch] = useState('')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  const load = useAdminLoad(
    ['errors', filters],
    (signal) => listAdminErrorIssues({ ...filters, limit: ERROR_ISSUES_PAGE_SIZE }, signal),
    'admin.errors.loadError',
  )
  const [last, setLast] = useState<AdminErrorIssuePage>()
  if (load.data && load.data !== last) setLast(load.data)
  const shown = load.data ?? last
  const pages = shown ? Math.max(1, Math.ceil(shown.total / (shown.limit || ERROR_ISSUES_PAGE_SIZE))) : 1
  // Its last error was resolved.
  if (load.data && filters.page > pages) setFilters({ ...filters, page: pages })

  return {
    ...load,
    shown,
    pages,
    filters,
    search,
    setPage: (page: number) => setFilters({ ...filters, page }),
    filter: (change: Partial<Filters>) => setFilters({ ...filters, ...change, page: 1 }),
    setSearch(typed: string) {
      setSearch(typed)
      clearTimeout(timer.current)
      timer.current = setTimeout(() => {
        const q = typed.trim()
        setFilters((now) => (now.q === q ? now : { ...now, q, page: 1 }))
      }, SEARCH_MS)
    },
  }
}

/** One error with all that is known of it, and its changes, which the list hears of. */
export function useErrorIssue(id: string) {
  const client = useQueryClient()
  const question = ['error-issue', id]
  const load = useAdminLoad(question, (signal) => fetchAdminErrorIssue(id, signal), 'admin.errors.detailLoadError')
  const take = async (change: (held: AdminErrorIssueDetail | undefined) => AdminErrorIssueDetail | undefined) => {
    const queryKey = ['admin', ...question]
    // What was asked before this change would bring back how it was.
    await client.cancelQueries({ queryKey })
    client.setQueryData<AdminErrorIssueDetail>(queryKey, change)
    void client.invalidateQueries({ queryKey: ['admin', 'errors'] })
  }
  /** What a colleague has decided meanwhile shows, too. */
  const read = async () => {
    const newest = await fetchAdminErrorIssue(id)
    await take((held) => ({ ...newest, note: held ? held.note : newest.note }))
    return newest
  }
  return {
    ...load,
    async setStatus(status: string) {
      const changed = await changeOnce(() => updateAdminErrorIssue(id, { status }), {
        read,
        isDone: (now) => now.status === status,
      })
      // The note is its editor's: this answer may be older than what was typed since.
      await take((held) => held && { ...held, status, ...changed, note: held.note })
    },
    /** The note as it is by now: a colleague may have written on. */
    async readNote() {
      const { note } = await fetchAdminErrorIssue(id)
      await take((held) => held && { ...held, note })
      return note ?? ''
    },
    async saveNote(note: string | null) {
      await changeOnce(() => updateAdminErrorIssue(id, { note }), { read, isDone: (now) => now.note === note })
      await take((held) => held && { ...held, note })
    },
  }
}

export type ErrorIssueRecord = ReturnType<typeof useErrorIssue>
