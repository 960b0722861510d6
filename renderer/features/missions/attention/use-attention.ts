/*
 * Gathers what an agent's work on a card waits for (open attentions, pending tool proposals and
 * documents under review) and offers the functions that decide them. Each decision runs through
 * decide, which marks the item as busy, does the work, notes what the agent should hear and
 * reloads the lists. When the last running decision ends, goOn checks that nothing relevant still
 * waits and starts one run. The desk ref is what overlapping decisions share, and it is why
 * several quick answers lead to a single run.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import {
  listCardAttentions,
  updateCardAttention,
  type CardAttention,
  type CardAttentionUpdate,
} from '../../../api/card-activity.ts'
import { reviewDocument, type Document, type DocumentReviewAction } from '../../../api/documents.ts'
import { listProposals, type ToolProposal } from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'
import { useWaiting, type Answer } from '../../../ui/approval/answers.ts'
import { isDocumentReviewPending } from '../../../ui/document-parts/review.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { useCardDetail } from '../../cards/public.ts'
import { approveOnce, rejectOnce, toastOnceGone } from '../../../shell/delegation/answer-proposal.ts'
import { filterCardProposals } from './proposals.ts'

type Attentions = readonly CardAttention[]
type Proposals = readonly ToolProposal[]
const NONE: readonly never[] = []

const isOpen = ({ status }: CardAttention) => status === 'open'
const pendingOf = (documents: readonly Document[]) =>
  documents.filter(({ reviewStatus }) => isDocumentReviewPending(reviewStatus))

/** What people have decided and the agent has not been told yet. */
interface Decided {
  /** The run that asked. */
  runId: string | null
  /**
   * In the order in which the answers were taken, which is the order the run receives.
   */
  attentionIds: string[]
  /** A document was reviewed: the others count then too. */
  isReview: boolean
}

/** What an agent's work on the open card waits for, and how to decide it. */
export function useCardAttention() {
  const t = useText()
  const queries = useQueryClient()
  const detail = useCardDetail()
  const { card, project, documents, mission } = detail
  const { orgSlug, wsSlug, projectId } = project
  const { addNotification } = useNotifications()
  // Without this permission proposals are neither loaded nor refreshed, and count as none.
  const mayDecide = usePermissions().can('ai.use')

  const attentionKey = ['card-attentions', orgSlug, wsSlug, projectId, card.id]
  const attentions = useQuery({
    queryKey: attentionKey,
    queryFn: (): Promise<Attentions> => listCardAttentions(orgSlug, wsSlug, projectId, card.id),
  })
  const list = useLiveList<Attentions>(attentionKey)
  const proposalKey = ['card-proposals', orgSlug, wsSlug, projectId, card.id]
  const proposals = useQuery({
    queryKey: proposalKey,
    // The API lists proposals by workspace, so those of other cards and the settled ones are
    // dropped before they reach the cache. What goOn reads there is therefore pending by
    // definition.
    queryFn: async (): Promise<Proposals> =>
      (await listProposals(orgSlug, wsSlug)).filter(({ cardId, status }) => cardId === card.id && status === 'pending'),
    enabled: mayDecide,
  })
  const proposalList = useLiveList<Proposals>(proposalKey)

  // An effect event sees the current card and permission, so the listeners below can be registered
  // once. An update for another card is ignored, while an event without a detail refreshes in any
  // case.
  const hear = useEffectEvent((event: WindowEventMap['ws:missed' | 'ws:card:attention-updated']) => {
    if ('detail' in event && event.detail.cardId !== card.id) return
    list.refresh()
    if (mayDecide) proposalList.refresh()
  })
  useEffect(() => {
    // The controller itself serves as the listener options because it has a signal property, so
    // one abort removes both listeners.
    const listening = new AbortController()
    for (const name of ['ws:missed', 'ws:card:attention-updated'] as const)
      addEventListener(name, (event) => hear(event), listening)
    return () => listening.abort()
  }, [])

  const waiting = useWaiting(filterCardProposals(proposals.data ?? NONE, documents.byLevel))
  const pendingDocuments = pendingOf(documents.byLevel?.direct ?? NONE)
  const open = (attentions.data ?? NONE).filter(isOpen)
  /** While a run goes on nobody starts another. */
  const canGoOn = mission.run !== undefined && mission.status === null

  const { isBusy, during } = useBusyIds()
  // goOn runs from a timer and belongs to an older render, so it reads mission and documents
  // through this ref. The effect has no dependency list and renews it after each render.
  const latest = useRef(detail)
  useEffect(() => {
    latest.current = detail
  })
  // A ref and not state: overlapping decisions must see each other's changes at once, and none of
  // this is shown.
  const desk = useRef({ running: 0, decided: null as Decided | null })

  /** Has the agent go on once nothing waits any more, told of every answer since its last run. */
  const goOn = () => {
    const { decided } = desk.current
    // Emptied before the checks, so a decision is used up even if no run starts now. Resolved
    // attentions aren't lost by that, as the list below picks them up again for the next one.
    desk.current.decided = null
    // Read from the cache, since the lists of the render that created this function may be from
    // before the answers.
    const all = queries.getQueryData<Attentions>(attentionKey) ?? NONE
    const asked = queries.getQueryData<Proposals>(proposalKey) ?? NONE
    const now = latest.current
    const levels = now.documents.byLevel
    if (!decided || !now.mission.run || now.mission.status || all.some(isOpen)) return
    if (filterCardProposals(asked, levels).length) return
    // Pending documents hold the agent back only if a review is among the decisions; an answered
    // question alone goes on beside them.
    if (decided.isReview && pendingOf(levels?.direct ?? NONE).length) return
    // Attentions resolved earlier come first. If "first" was answered while "second" was open,
    // answering "second" later sends both, in that order.
    const before = all.filter(({ status, id }) => status === 'resolved' && !decided.attentionIds.includes(id))
    const resolvedAttentionIds = [...before.map(({ id }) => id), ...decided.attentionIds]
    void now.mission.run({
      ...(decided.runId && { retryOfMissionRunId: decided.runId }),
      ...(decided.attentionIds.length && { resolvedAttentionIds }),
    })
  }
  /** Several decisions may be on their way: the last one looks at what is left. After `false` the agent needs no word. */
  const decide = async (id: string, work: () => Promise<unknown>, decided: Partial<Decided> | null) => {
    // Counted before anything is awaited, so two quick answers take it to 2 and only the drop from
    // 1 to 0 starts the check.
    desk.current.running++
    const deciding = during(id, async () => {
      // Only an explicit false means that the agent needs no word; work that returns nothing
      // counts as needed.
      const isNeeded = (await work()) !== false
      if (decided && isNeeded) {
        const { attentionIds = [], isReview = false } = desk.current.decided ?? {}
        desk.current.decided = {
          runId: decided.runId ?? desk.current.decided?.runId ?? null,
          attentionIds: [...attentionIds, ...(decided.attentionIds ?? [])],
          isReview: isReview || (decided.isReview ?? false),
        }
      }
      // Part of the busy time, so the item stays locked until the lists are fresh, and goOn finds
      // them up to date.
      await Promise.all([list.reload(), mayDecide && proposalList.reload()])
    })
    await deciding
      .catch((error: unknown) => {
        // Somebody else may have decided, or only the answer was lost.
        list.refresh()
        if (mayDecide) proposalList.refresh()
        // Thrown on so that the caller can tell the person; the finally step still runs and lowers
        // the count.
        throw error
      })
      .finally(() => {
        // The inbox counts what waits here, too.
        window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT))
        desk.current.running--
        // What is shown comes from the answers that have just arrived.
        if (!desk.current.running) setTimeout(goOn)
      })
  }
  // Turns a failure into a notification and false, so that callers can branch on the result
  // without catching.
  const attempt = async (fallback: TextKey, work: () => Promise<unknown>) => {
    try {
      await work()
      return true
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, text(fallback)) })
      return false
    }
  }
  const update = ({ id, ...item }: CardAttention, change: CardAttentionUpdate, goesOn = false) =>
    attempt('cockpit.error.updateFailed', () =>
      decide(
        id,
        async () => {
          const changed = await updateCardAttention(orgSlug, wsSlug, projectId, card.id, id, change)
          // Puts the server's answer into the list at once, ahead of the reload that decide does
          // afterwards.
          list.change((all) => all.map((known) => (known.id === id ? changed : known)))
        },
        goesOn ? { attentionIds: [id], runId: item.lastMissionRunId ?? item.originMissionRunId } : null,
      ),
    )
  const failure = attentions.error ?? proposals.error
  return {
    isLoading: attentions.isLoading || proposals.isLoading || documents.isLoading,
    error: failure ? safeErrorMessage(failure, t('cockpit.error.loading')) : documents.error,
    retry: () => void Promise.all([list.reload(), proposalList.reload(), documents.reload()]),
    open,
    closed: (attentions.data ?? NONE).filter((item) => !isOpen(item)),
    proposals: waiting,
    pendingDocuments,
    isBusy,
    /** Whether the agent goes on after this decision. */
    endsWaiting: {
      attention: canGoOn && open.length === 1 && !waiting.length,
      proposal: canGoOn && !open.length && waiting.length === 1,
      document: canGoOn && !open.length && !waiting.length && pendingDocuments.length === 1,
    },
    // An answer of nothing but spaces is stored as null. With goesOn false the attention is
    // resolved without being noted for the agent, so by itself it starts no run.
    resolve: (item: CardAttention, answer: string, goesOn = true) =>
      update(item, { status: 'resolved', resolutionText: answer.trim() || null }, goesOn),
    dismiss: (item: CardAttention) => update(item, { status: 'dismissed' }),
    reopen: (item: CardAttention) => update(item, { status: 'open' }),
    /** Rejects when the answer was not taken. */
    async answer({ id, toolId, missionRunId }: ToolProposal, answer: Answer) {
      const isApproved = answer === 'approve'
      const send = isApproved ? approveOnce : rejectOnce
      const tellSettled = (error: unknown) => {
        const toast = toastOnceGone(error, text('card.attention.settled'))
        if (toast) addNotification(toast)
        throw error
      }
      // A rejection notes nothing for the agent and so starts no run by itself.
      const decided = isApproved ? { runId: missionRunId ?? null } : null
      // Taken before the request: whether the run that asked is still the active one on the card.
      const isWaiting = card.activeMissionRunId === missionRunId
      // The result tells decide whether a new run is needed. No isOvertaken in the reply gives
      // true, isOvertaken true gives false, and isOvertaken false gives true only if the asking
      // run wasn't the card's active one.
      const work = async () => {
        const given = (await send(orgSlug, wsSlug, id)) as { isOvertaken?: boolean } | undefined
        // Whoever has approved it before has the agent go on. Where an answer got lost, a run that waited may be over by now.
        return given?.isOvertaken === undefined || !(given.isOvertaken || isWaiting)
      }
      // Errors are told here and thrown again, so neither the file retry nor the success message
      // below is reached.
      await decide(id, work, decided).catch(tellSettled)
      if (!isApproved) return
      const isImage = toolId === 'generate_image'
      if (isImage) detail.files.retry()
      const message = text(isImage ? 'card.attention.imageGenerated' : 'card.attention.proposalApproved')
      addNotification({ type: 'success', message })
    },
    async review({ id }: Document, action: DocumentReviewAction) {
      const work = async () => {
        await reviewDocument(orgSlug, wsSlug, id, action)
        // Has to happen inside the work, because decide reloads only attentions and proposals, and
        // goOn needs the new review status to see whether documents still wait.
        await documents.reload()
      }
      const isDone = await attempt('documents.reviewFailed', () => decide(id, work, { isReview: true }))
      const done = action === 'approved' ? 'documents.reviewApprovedSuccess' : 'documents.reviewChangesSuccess'
      if (isDone) addNotification({ type: 'success', message: text(done) })
    },
  }
}

export type CardAttentionState = ReturnType<typeof useCardAttention>
