/*
 * Loads one subject for a card and sends the reader's actions on it. `send` first takes the hold
 * shared by all cards of that subject, posts the action, puts the answer into this card's cache
 * entry, then lets go and sends a notice so that the others read again. A failed request is
 * checked against the subject's current state before it is reported as a problem.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import {
  getPellInitiative,
  postPellFollowUpAction,
  type PellFollowUpActionInput,
  type PellInitiative,
} from '../../../../api/pell-follow-up.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useLiveList } from '../../../../core/live-list.ts'
import { lookBriefly } from '../../../../core/pause.ts'
import type { Chat } from '../../contract.ts'
import { withRetryKey } from '../retry-key.ts'
import {
  acquirePellFollowUpAction,
  listenPellFollowUpChanged,
  notifyPellFollowUpChanged,
  pellFollowUpActionKey,
  useIsFollowUpActionHeld,
} from './changes.ts'

export type FollowUpAction = PellFollowUpActionInput['action']

interface Subject {
  initiativeId: string
  /** Shows it as it stood in this message. */
  followUpId?: string | undefined
  /** It is read once somebody sees it. */
  isSeen: boolean
}

/** A subject as it stands, on every card of it, and what can be done about it. */
export function useInitiative(chat: Chat, { initiativeId, followUpId, isSeen }: Subject) {
  const t = useText()
  const { place, accessKey } = chat
  const { orgSlug, wsSlug } = place
  // `followUpId` is part of the key, so a card showing an earlier state has its own cache entry,
  // apart from the one for the current state.
  const queryKey = ['pell-initiative', orgSlug, wsSlug, initiativeId, followUpId ?? '', accessKey]
  const query = useQuery({
    queryKey,
    queryFn: ({ signal }) =>
      getPellInitiative(orgSlug, wsSlug, initiativeId, { signal, ...(followUpId && { followUpId }) }),
    enabled: isSeen,
  })
  const record = useLiveList<PellInitiative>(queryKey)
  const refresh = useEffectEvent(() => record.refresh())
  useEffect(
    () => listenPellFollowUpChanged({ orgSlug, wsSlug }, () => refresh(), initiativeId),
    [orgSlug, wsSlug, initiativeId],
  )

  // Unlike the query key, this one leaves `followUpId` out: cards showing different moments of a
  // subject still block each other.
  const key = pellFollowUpActionKey(place, initiativeId)
  const isActing = useIsFollowUpActionHeld(key)
  const [problem, setProblem] = useState<string | null>(null)

  /** True once the cloud has taken it. */
  async function send(action: FollowUpAction, answer = ''): Promise<boolean> {
    // Nothing is sent before the subject has loaded or while another card holds it. The hold is
    // taken synchronously, so a quick second press gets false even before a render.
    const release = query.data && acquirePellFollowUpAction(key)
    if (!release) return false
    // Only `answer` and `act` refer to the interaction on display, so they carry its version;
    // other actions go without `expectedVersion`.
    const version = action === 'answer' || action === 'act' ? query.data.interaction?.version : undefined
    setProblem(null)
    let isTaken = false
    try {
      // The string covers all that sets one request apart, so a changed answer or a newer version
      // isn't taken for a repeat of the earlier one.
      const changed = await withRetryKey(
        JSON.stringify([key, action, action === 'answer' ? answer : '', version ?? '']),
        (requestKey) =>
          postPellFollowUpAction(orgSlug, wsSlug, initiativeId, {
            action,
            requestKey,
            ...(version && { expectedVersion: version }),
            ...(action === 'answer' && { answer }),
          }),
      )
      record.change(() => changed, { isWhole: true })
      isTaken = true
    } catch (error) {
      // Where the subject has moved on all the same, only the cloud's answer got lost.
      const now = await lookBriefly(getPellInitiative(orgSlug, wsSlug, initiativeId))
      // If the state went from the one shown here to another, the action counts as taken. The same
      // state, or no result from the look, leaves it failed and shows the original error.
      isTaken = now !== undefined && now.state !== query.data.state
      if (!isTaken) setProblem(safeErrorMessage(error, t('pellFollowUp.requestError')))
    }
    // Both outcomes come through here. Without it, every card of the subject would stay blocked.
    release()
    // Told after a failure too, since the subject may have changed elsewhere.
    notifyPellFollowUpChanged(place, initiativeId)
    return isTaken
  }
  return {
    initiative: query.data,
    loadError: query.error && !query.isFetching ? safeErrorMessage(query.error, t('pellFollowUp.unavailable')) : null,
    reload: record.reload,
    isActing,
    problem,
    send,
  }
}
