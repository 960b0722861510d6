import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { FEEDBACK_CHANGED_EVENT } from '../../api/feedback.ts'
import { listFeedback, type FeedbackFilters } from '../../api/feedback-talk.ts'

/** Everything that one of the two inboxes knows; neither belongs to a workspace. */
export const feedbackKey = (admin: boolean) => ['feedback', admin ? 'admin' : 'own'] as const

/** Asked again so often, while somebody looks. */
export const EVERY_MS = 30_000

/** One page of the inbox. The last one stays until the next has come. */
export const useFeedbackList = (admin: boolean, filters: FeedbackFilters) =>
  useQuery({
    queryKey: [...feedbackKey(admin), 'list', filters],
    queryFn: ({ signal }) => listFeedback(admin, filters, signal),
    placeholderData: keepPreviousData,
    refetchInterval: EVERY_MS,
  })

/** Reads the list and the open conversation again when something was sent, answered or read anywhere in the page. */
export function useFeedbackChanges(admin: boolean) {
  const client = useQueryClient()
  useEffect(() => {
    const look = () => {
      if (!document.hidden) void client.invalidateQueries({ queryKey: feedbackKey(admin) })
    }
    window.addEventListener(FEEDBACK_CHANGED_EVENT, look)
    return () => window.removeEventListener(FEEDBACK_CHANGED_EVENT, look)
  }, [client, admin])
}
