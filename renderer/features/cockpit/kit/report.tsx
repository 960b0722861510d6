import { useQueryClient } from '@tanstack/react-query'
import { useSyncExternalStore, type ReactNode } from 'react'
import { useFigure } from '../metrics/useFigure.ts'
import type { CockpitWidgetData } from '../widget-data.ts'
import { WidgetErrorState, WidgetLoadingState } from './states.tsx'

type Place = Pick<CockpitWidgetData, 'orgSlug' | 'wsSlug' | 'dashboard'>

/**
 * When the workspace's home was read last. An equal answer leaves the dashboard the same object, and the cards behind a
 * chart may have changed all the same.
 */
function useHomeReadAt({ orgSlug, wsSlug }: Place) {
  const queries = useQueryClient()
  const readAt = () => queries.getQueryState(['dashboard', orgSlug, wsSlug])?.dataUpdatedAt ?? 0
  return useSyncExternalStore((tell) => queries.getQueryCache().subscribe(tell), readAt)
}

/** What a widget that loads itself shows. `asked` is what it is set to, such as a number of days. */
export function useReport<Report>(
  data: Place,
  name: string,
  ask: (orgSlug: string, wsSlug: string) => Promise<Report>,
  asked: number | string = '',
) {
  const { orgSlug, wsSlug, dashboard } = data
  const readAt = useHomeReadAt(data)
  return useFigure<Report>(
    ['report', name, orgSlug, wsSlug, asked],
    orgSlug && wsSlug ? () => ask(orgSlug, wsSlug) : null,
    readAt || dashboard,
  )
}

interface Props<Report> {
  query: Pick<ReturnType<typeof useReport<Report>>, 'data' | 'isFetching' | 'isPending' | 'isError' | 'refetch'>
  children(report: Report): ReactNode
}

/** What was there stays while it is read again, and when that fails. */
export function ReportBody<Report>({ query, children }: Props<Report>) {
  const { data, isFetching, isPending, isError, refetch } = query
  if (data) return children(data)
  if (isFetching || (isPending && !isError)) return <WidgetLoadingState />
  return <WidgetErrorState onRetry={() => void refetch()} />
}
