import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { notifyFeedbackChanged } from '../../../api/feedback.ts'
import { getFeedback, markFeedbackRead, type FeedbackItem } from '../../../api/feedback-talk.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { EVERY_MS, feedbackKey } from '../data.ts'
import { putBefore, takeIn } from './merge.ts'

/** One comment with its messages, and what is done with it. */
export function useConversation(id: string, admin: boolean) {
  const t = useText()
  const client = useQueryClient()
  const queryKey = [...feedbackKey(admin), 'item', id]
  const change = (next: (held: FeedbackItem | undefined) => FeedbackItem | undefined) =>
    void client.setQueryData<FeedbackItem>(queryKey, next)
  const {
    data: item,
    error: loadError,
    isFetching,
    refetch,
  } = useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      const answer = await getFeedback(id, admin, signal)
      return takeIn(client.getQueryData<FeedbackItem>(queryKey), answer)
    },
    refetchInterval: EVERY_MS,
  })

  const [isBusy, setBusy] = useState(false)
  const [isLoadingOlder, setLoadingOlder] = useState(false)
  /** Of what the person did: a load in the background leaves it alone. */
  const [error, setError] = useState('')
  const fail = (failure: unknown) => setError(safeErrorMessage(failure, t('feedback.requestError')))
  const tellFailure = useFailureNews(setError)

  const [marked, setMarked] = useState<number>()
  const isUnread = (admin ? item?.unreadByAdmin : item?.unreadByUser) ?? false
  const version = item?.version
  // The mark itself has the item loaded again: each version is marked once.
  const toMark = isUnread && version !== marked ? version : undefined
  useEffect(() => {
    if (toMark === undefined) return
    const side = admin ? 'unreadByAdmin' : 'unreadByUser'
    markFeedbackRead({ id, version: toMark }, admin).then(
      () => {
        client.setQueryData<FeedbackItem>([...feedbackKey(admin), 'item', id], (held) =>
          held?.version === toMark ? { ...held, [side]: false } : held,
        )
        setMarked(toMark)
        notifyFeedbackChanged()
      },
      // It stays unread, and is marked with its next change.
      () => setMarked(toMark),
    )
  }, [id, admin, toMark, client])

  return {
    item,
    isFetching,
    isBusy,
    isLoadingOlder,
    error: error || (loadError ? safeErrorMessage(loadError, t('feedback.requestError')) : ''),
    reload() {
      setError('')
      return refetch()
    },
    /** What the cloud has by now, on the screen too. */
    async read() {
      const newest = await getFeedback(id, admin)
      change((held) => takeIn(held, newest))
      return newest
    },
    /** Sends one change at a time, and takes over what came of it. Says whether it was done. */
    async act(work: () => Promise<FeedbackItem>): Promise<boolean> {
      if (isBusy) return false
      setBusy(true)
      setError('')
      try {
        const answer = await work()
        change((held) => takeIn(held, answer))
        notifyFeedbackChanged()
        setBusy(false)
        return true
      } catch (failure) {
        tellFailure(safeErrorMessage(failure, t('feedback.requestError')))
        setBusy(false)
        return false
      }
    },
    async loadOlder() {
      const firstId = item?.messages[0]?.id
      if (!firstId || isLoadingOlder) return
      setLoadingOlder(true)
      setError('')
      try {
        const older = await getFeedback(id, admin, undefined, firstId)
        change((held) => held && putBefore(held, older, firstId))
      } catch (failure) {
        fail(failure)
      }
      setLoadingOlder(false)
    },
  }
}

export type Conversation = ReturnType<typeof useConversation>
