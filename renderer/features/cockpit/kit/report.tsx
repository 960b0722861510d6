import type { ReactNode } from 'react'
import { useFigure, type FigurePlace } from '../data/useFigure.ts'
import { WidgetErrorState, WidgetLoadingState } from './states.tsx'

/**
 * What a widget that loads itself shows. `asked` is what it is set to, such as a number of days. Figures may be a minute
 * old; a list that people work off `isLive`.
 */
export function useReport<Report>(
  data: FigurePlace,
  name: string,
  ask: (orgSlug: string, wsSlug: string) => Promise<Report>,
  asked: number | string = '',
  { isLive = false } = {},
) {
  const { orgSlug, wsSlug } = data
  return useFigure<Report>(
    data,
    ['report', name, orgSlug, wsSlug, asked],
    orgSlug && wsSlug ? () => ask(orgSlug, wsSlug) : null,
    isLive ? 0 : undefined,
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
