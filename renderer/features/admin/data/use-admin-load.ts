import { useQuery } from '@tanstack/react-query'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

export interface AdminLoad<Data> {
  /** What was loaded last for this very question, also while it is asked again or after that failed. */
  data: Data | undefined
  /** Why the last load failed, in our own words. */
  error: string | null
  /** There is nothing to show yet. */
  isLoading: boolean
  /** It is being asked, whether or not something shows already. */
  isFetching: boolean
  reload(): Promise<unknown>
}

interface Options {
  /** Asks again after so many milliseconds, while the window is in sight. */
  every?: number
  isNeeded?: boolean
}

/**
 * The one way in which tabs and panels of the console load. `question` names everything that the answer depends on
 * (a period, not the moments that it stands for: those are reckoned inside `load`). An answer to another question never
 * shows, and its request is cancelled when `load` passes the signal on.
 */
export function useAdminLoad<Data>(
  question: readonly unknown[],
  load: (signal: AbortSignal) => Promise<Data>,
  fallback: TextKey,
  { every, isNeeded = true }: Options = {},
): AdminLoad<Data> {
  const t = useText()
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['admin', ...question],
    queryFn: ({ signal }) => load(signal),
    enabled: isNeeded,
    ...(every && { refetchInterval: every }),
  })
  return {
    data,
    error: error && safeErrorMessage(error, t(fallback)),
    isLoading: data === undefined && isFetching,
    isFetching,
    reload: refetch,
  }
}
