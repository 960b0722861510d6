/*
 * Lists what a member did, page by page. The first page is handed in by the parent, and a query
 * fetches later ones when they are asked for, so opening the tab costs no request of its own.
 * Until the first page is there a loading state is shown, and an empty one ends in a short notice.
 * A failed later page replaces the list but leaves the pager, so one can still go back.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { listWorkspaceMemberActivity, type MemberActivityPage } from '../../../../api/workspaces.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatTimeAgo } from '../../../../ui/format/date-format.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../../ui/layout/PaneState.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import type { MemberDetailProps } from './MemberDetailPanel.tsx'

/**
 * Used both as the size asked for and to work out the number of pages, so the two can't drift
 * apart. The first page that is handed in has to be of this size too, or entries would be skipped
 * or repeated between pages.
 */
const PAGE = 15
/** The first whose beginning fits. */
const HUES: readonly [start: string, hue: Hue][] = [
  ['task_created', 'emerald'],
  ['task_deleted', 'rose'],
  ['task_assign', 'sky'],
  ['task_attention_created', 'amber'],
  ['task_attention_resolved', 'emerald'],
  ['task_status_changed', 'amber'],
  ['comment_added', 'blue'],
  ['member_added', 'violet'],
  ['member_removed', 'rose'],
  ['scope_created', 'teal'],
]

interface Props extends Pick<MemberDetailProps, 'member' | 'orgSlug' | 'wsSlug'> {
  /** The first page, which comes with the profile. */
  first: MemberActivityPage | undefined
}

/** What somebody did, newest first. */
export function MemberActivityTab({ member: { userId }, orgSlug, wsSlug, first }: Props) {
  const t = useText()
  const now = useNow('minute')
  // Counted from zero, as the request takes it; the pager adds one for display.
  const [page, setPage] = useState(0)
  const { data, error, refetch } = useQuery({
    queryKey: ['member-activity', orgSlug, wsSlug, userId, page],
    queryFn: () => listWorkspaceMemberActivity(orgSlug, wsSlug, userId, page, PAGE),
    enabled: page > 0,
    // Keeps the page before on screen while the next one loads, so the list doesn't flash empty.
    placeholderData: (before) => before,
  })
  // Page 0 is always the one handed in. On the way to the second page there is no earlier answer
  // yet, so the first page stays visible until it arrives.
  const shown = page === 0 ? first : (data ?? first)
  if (!shown) return <PaneLoading />
  if (shown.items.length === 0) return <PaneEmpty title={t('team.memberDetail.noActivity')} />
  // Rounded up so that a part page counts: 31 entries make 3 pages, and 15 make one, which needs
  // no pager.
  const pages = Math.ceil(shown.total / PAGE)
  return (
    <>
      {error && page > 0 ? (
        <PaneFailed description={safeErrorMessage(error, t('common.loadingError'))} onRetry={refetch} />
      ) : (
        <ul className="grid gap-1">
          {shown.items.map(({ id, type, summary, projectName, createdAt }) => (
            <li key={id} className="flex items-baseline gap-2.5 py-1.5">
              <i
                aria-hidden
                style={hueStyle(HUES.find(([start]) => type?.startsWith(start))?.[1] ?? 'slate')}
                className="size-2 shrink-0 rounded-full bg-(--hue)"
              />
              <span className="min-w-0 flex-1 wrap-anywhere">
                {summary}
                {projectName && <span className="text-muted"> · {projectName}</span>}
              </span>
              <span className="shrink-0 text-xs text-faint">{formatTimeAgo(createdAt, now)}</span>
            </li>
          ))}
        </ul>
      )}
      {pages > 1 && (
        <nav className="mt-2 flex items-center justify-between gap-2">
          <Button variant="ghost" size="sm" disabled={page === 0} onClick={() => setPage(page - 1)}>
            {t('common.previous')}
          </Button>
          <span className="text-xs text-muted">
            {t('team.memberDetail.pagination', { current: page + 1, total: pages })}
          </span>
          <Button variant="ghost" size="sm" disabled={page + 1 >= pages} onClick={() => setPage(page + 1)}>
            {t('common.next')}
          </Button>
        </nav>
      )}
    </>
  )
}
