import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Card } from '../../../api/cards.ts'
import { toldColumn, type ScopeColumn } from '../../../api/project-columns.ts'
import type { Scope, ScopeTask } from '../../../api/scopes.ts'
import { tellPage } from '../../../api/page-events.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useRooms } from '../../../contexts/rooms.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import type { NewToast } from '../../../core/toasts.ts'
import {
  drop,
  dropScopeTask,
  patch,
  put,
  replace,
  takeCard,
  takeScopeTask,
  type OrderChange,
} from '../logic/list-changes.ts'
import { joinBursts } from './bursts.ts'
import { leftCard } from './left-card.ts'
import { useProjectLists, type ProjectLists } from './lists.ts'
import type { ProjectId } from './records.ts'

type Attention = { cardId: string } & Pick<
  Card,
  | 'cardAttentionState'
  | 'openAttentionCount'
  | 'blockingAttentionCount'
  | 'pendingApprovalCount'
  | 'latestAttentionSummary'
>

/** Heard by card panels and activity lists, which have no link of their own. */
const PASSED_ON = [
  'card:created',
  'card:updated',
  'card:attention-updated',
  'card:media-updated',
  'card:deleted',
  'comment:created',
  'comment:deleted',
  'comment:reaction.updated',
] as const

const IS_OVER = (status: string) => status !== 'queued' && status !== 'running'

/** The comments whose coming or going is counted. */
const counted = new Set<string>()
function countComment({ cards, known }: ProjectLists, taskId: string, commentId: string, by: 1 | -1) {
  // A card over another screen listens too, and whoever wrote it has counted it already.
  const mark = `${by} ${commentId}`
  if (counted.has(mark)) return
  counted.add(mark)
  // Counted from what is known now: a change of a list may be applied twice.
  const card = known.cards().find(({ id }) => id === taskId)
  if (card) cards.change(patch<Card>(taskId, () => ({ commentCount: Math.max(0, (card.commentCount ?? 0) + by) })))
  // Whether the answer on its way counts it, nobody knows.
  else if (known.areCardsLoading()) cards.refresh()
}

/** The latest move by somebody else: one's own shows before the cloud tells of it. */
export const movesOfOthers = createStore({ cardId: '', columnId: '' })

/** Labels that no list knew when a card came with them. Nothing else tells of a new one. */
const askedFor = new Set<string>()

/** What each event of the project changes in its lists. */
function projectEvents(
  lists: ProjectLists,
  change: ReturnType<typeof joinBursts>,
  refresh: () => void,
  tell: (toast: NewToast) => void,
) {
  const { cards, scopes, views, columns, tasks, known } = lists
  const everyScope = () => known.scopes().map(({ id }) => id)
  const refreshPlaces = () => {
    for (const id of everyScope()) tasks(id).refresh()
  }
  /** Whoever drops a card counts those that are there: the place of one that is gone would shift it. */
  const unplace = (cardId: string) => {
    for (const id of everyScope()) change(tasks(id), dropScopeTask(cardId))
  }
  const takeScope = ({ scope }: { scope: Scope }) => {
    // It comes with a view, of which no event tells.
    if (!everyScope().includes(scope.id)) views.refresh()
    scopes.change(put(scope))
  }
  const moveTask = (event: { scopeId: string; scopeTask: ScopeTask; orders?: unknown }) => {
    const { taskId: cardId, columnId } = event.scopeTask
    const before = lists.known.tasks(event.scopeId).find(({ taskId }) => taskId === cardId)
    if (before && columnId && before.columnId !== columnId) movesOfOthers.set({ cardId, columnId })
    const orders = Array.isArray(event.orders) ? (event.orders as OrderChange[]).filter(Boolean) : []
    change(tasks(event.scopeId), takeScopeTask(event.scopeTask, orders))
  }
  const findLabels = ({ labelIds }: Card) => {
    const isNew = (id: string) => !askedFor.has(id) && !known.labels().some((label) => label.id === id)
    const unknown = (labelIds ?? []).filter(isNew)
    for (const id of unknown) askedFor.add(id)
    if (unknown.length) lists.labels.refresh()
  }
  return {
    'comment:created'(event: { taskId: string; comment: { id: string } }) {
      change.flush()
      countComment(lists, event.taskId, event.comment.id, 1)
    },
    'comment:deleted'(event: { taskId: string; commentId: string }) {
      change.flush()
      countComment(lists, event.taskId, event.commentId, -1)
    },
    'card:created': ({ card }: { card: Card }) => {
      findLabels(card)
      change(cards, takeCard(card))
    },
    'card:updated': ({ card }: { card: Card }) => {
      findLabels(card)
      const before = known.cards().find(({ id }) => id === card.id)
      const isNew = !card.archived && !card.parentTaskId && !before
      change(cards, takeCard(card))
      const waits = ({ dependencyState }: Card) => dependencyState.blockers.some(({ cardId }) => cardId === card.id)
      // Those that wait for it may go on, or no longer: only the cloud knows.
      if (before && card.status && card.status !== before.status && known.cards().some(waits)) cards.refresh()
      if (card.archived) unplace(card.id)
      // Back from the archive: it has its old place again.
      if (isNew) refreshPlaces()
    },
    'card:attention-updated': ({ cardId, ...attention }: Attention) =>
      change(
        cards,
        patch<Card>(cardId, () => ({
          cardAttentionState: attention.cardAttentionState,
          openAttentionCount: attention.openAttentionCount,
          blockingAttentionCount: attention.blockingAttentionCount,
          pendingApprovalCount: attention.pendingApprovalCount,
          latestAttentionSummary: attention.latestAttentionSummary ?? null,
        })),
      ),
    'card:deleted': ({ cardId }: { cardId: string }) => {
      change(cards, drop(cardId))
      unplace(cardId)
    },
    'cards:reordered': refreshPlaces,
    'column:created': ({ column }: { column: ScopeColumn }) => columns(column.scopeId).change(put(toldColumn(column))),
    'column:updated': ({ column }: { column: ScopeColumn }) =>
      columns(column.scopeId).change(replace(toldColumn(column))),
    'column:deleted': ({ columnId }: { columnId: string }) => {
      for (const id of everyScope()) columns(id).change(drop(columnId))
      const left = leftCard(columnId)
      if (left) tell(left)
      // Its cards may have moved to another column: only the cloud knows.
      refreshPlaces()
    },
    'columns:reordered': ({ columns: all }: { columns: ScopeColumn[] }) => {
      if (all[0]) columns(all[0].scopeId).change(() => all.map(toldColumn))
    },
    'scope:created': takeScope,
    'scope:updated': takeScope,
    'scope:deleted': ({ scopeId }: { scopeId: string }) => scopes.change(drop(scopeId)),
    'scopeTask:added': moveTask,
    'scopeTask:moved': moveTask,
    'scopeTask:removed': ({ scopeId, taskId }: { scopeId: string; taskId: string }) =>
      change(tasks(scopeId), dropScopeTask(taskId)),
    'mission:updated': (mission: { missionRunId: string; status: string; cardId?: string | null }) => {
      if (mission.cardId && IS_OVER(mission.status))
        change(
          cards,
          patch<Card>(mission.cardId, ({ activeMissionRunId: active }) =>
            active && active !== mission.missionRunId ? {} : { activeMissionRunId: null, activeMissionStatus: null },
          ),
        )
      refresh()
    },
  }
}

/** Tells the card panels and activity lists, too. */
function withPassedOn(events: Record<string, (payload: never) => void>) {
  const hear = (name: string) => (payload: never) => {
    events[name]?.(payload)
    const passed = PASSED_ON.find((one) => one === name)
    if (passed) tellPage(`ws:${passed}`, payload)
  }
  return Object.fromEntries([...Object.keys(events), ...PASSED_ON].map((name) => [name, hear(name)]))
}

/** After this, lists that were known from an earlier visit are read anew without a link. */
const LINK_WITHIN_MS = 1000

/**
 * Keeps the open project as the cloud has it. Answers how to read its lists again. The rooms are joined once it is known
 * which scope is open, if any: each joining reads the lists.
 */
export function useProjectRealtime(id: ProjectId, scopeId: string | undefined, isPlaceKnown = true) {
  const { projectId } = id
  const { addNotification } = useNotifications()
  const lists = useProjectLists(id)

  const refreshScope = () => {
    if (!scopeId) return
    lists.columns(scopeId).refresh()
    lists.tasks(scopeId).refresh()
  }
  const refreshBoards = () => {
    refreshScope()
    lists.scopes.refresh()
    lists.views.refresh()
  }
  const refresh = () => {
    refreshBoards()
    lists.cards.refresh()
  }
  const latestRefresh = useEffectEvent(refresh)
  const countOwn = useEffectEvent(({ detail }: WindowEventMap['quillon-own-comment']) => {
    if (detail.projectId === projectId) countComment(lists, detail.taskId, detail.commentId, detail.by)
  })
  const [change] = useState(joinBursts)
  const isNewLink = useRef(true)
  /** The scope whose room was joined last. */
  const heard = useRef<string | undefined>(undefined)

  useRooms(
    'scope',
    { project: isPlaceKnown ? projectId : undefined, scope: scopeId },
    {
      on: withPassedOn(projectEvents(lists, change, refresh, addNotification)),
      onState(state) {
        if (state !== 'joined') isNewLink.current = true
      },
      // Another scope's room is joined over the same link: of the project nothing was missed.
      onMissed(unreadEvent) {
        if (unreadEvent) {
          refresh()
          window.dispatchEvent(new Event('ws:missed'))
          return
        }
        heard.current = scopeId
        if (isNewLink.current) {
          refreshBoards()
          // A long list that has only begun to load begins anew, and needs no second load.
          if (lists.known.areCardsLoading()) void lists.cards.reload().catch(() => {})
          else lists.cards.refresh()
          // An open card has lists of its own.
          window.dispatchEvent(new Event('ws:missed'))
        } else refreshScope()
        isNewLink.current = false
      },
      onRefused(_, code) {
        if (code === 'rate_limited') addNotification({ type: 'error', message: text('realtime.joinDenied') })
      },
    },
  )
  useEffect(() => {
    if (!isPlaceKnown) return
    const timer = setTimeout(() => {
      if (isNewLink.current || heard.current !== scopeId) latestRefresh()
    }, LINK_WITHIN_MS)
    return () => clearTimeout(timer)
  }, [projectId, scopeId, isPlaceKnown])
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('quillon-own-comment', (event) => countOwn(event), listening)
    return () => listening.abort()
  }, [])
  useEffect(() => {
    const look = () => {
      if (!document.hidden) latestRefresh()
    }
    const hear = ({ detail }: WindowEventMap['quillon-card-dependencies-changed']) => {
      if (detail.projectId === projectId) latestRefresh()
    }
    document.addEventListener('visibilitychange', look)
    window.addEventListener('quillon-card-dependencies-changed', hear)
    return () => {
      document.removeEventListener('visibilitychange', look)
      window.removeEventListener('quillon-card-dependencies-changed', hear)
    }
  }, [projectId])
  return refresh
}
