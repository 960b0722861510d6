/*
 * Loads the subtasks of the one card that is unfolded in the list, and returns them with a toggle
 * and a tick handler. The unfolded id is part of the query key, so unfolding another card reads
 * another cached list, and with nothing unfolded the query is disabled. Card events on the window
 * refresh that list, and each loaded result writes its count of finished subtasks back to the
 * parent card. Ticks go through the live list, which shares the same key.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { listCardSubtasks, type Card, type Subtask } from '../../../../api/cards.ts'
import { useLiveList } from '../../../../core/live-list.ts'
import { projectLists } from '../../data/lists.ts'
import { patch } from '../../logic/list-changes.ts'
import { useCardOperations, useProjectData } from '../../page-context.ts'

/** How long the subtasks take to leave. */
const FOLD_MS = 180

/** Which card shows its subtasks: one at most. */
function useUnfolded() {
  const [unfolded, setUnfolded] = useState<{ id: string; isLeaving: boolean } | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const toggle = (id: string) => {
    // A timer left from folding one card would otherwise clear the state after another has been
    // opened.
    clearTimeout(timer.current)
    // Toggling A opens it, and toggling it again makes it leave until the state turns null after
    // 180 ms. A third toggle within that time finds isLeaving set and brings A back.
    const isLeaving = unfolded?.id === id && !unfolded.isLeaving
    setUnfolded({ id, isLeaving })
    if (isLeaving) timer.current = setTimeout(() => setUnfolded(null), FOLD_MS)
  }
  return [unfolded, toggle] as const
}

const countDone = (subtasks: readonly Subtask[]) =>
  subtasks.filter(({ status, archived }) => status === 'done' && !archived).length

const EVENTS = ['ws:card:created', 'ws:card:updated', 'ws:card:deleted']
/**
 * Its identity means that nothing has loaded yet, so it has to stay one shared array.
 */
const NONE: readonly Subtask[] = []

/** The subtasks of the unfolded card, kept as everybody changes them. */
export function useSubtasks() {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { updateCard } = useCardOperations()
  const queries = useQueryClient()
  const [unfolded, toggle] = useUnfolded()
  const parentId = unfolded?.id ?? ''
  const queryKey = ['subtasks', orgSlug, wsSlug, projectId, parentId]
  const { data = NONE, error } = useQuery({
    queryKey,
    queryFn: (): Promise<readonly Subtask[]> => listCardSubtasks(orgSlug, wsSlug, projectId, parentId),
    enabled: unfolded !== null,
  })
  const list = useLiveList<readonly Subtask[]>(queryKey)

  const hear = useEffectEvent((event: Event) => {
    const { card, cardId } = (event as CustomEvent<{ card?: Card; cardId?: string }>).detail
    // An event with a whole card is matched by its parent, which also catches new subtasks. One
    // with only an id can be matched just against the subtasks already loaded.
    if (card ? card.parentTaskId === parentId : data.some(({ id }) => id === cardId)) list.refresh()
  })
  // Subscribes once: hear reads the current parentId and data at each event, so a change of card
  // needs no new listeners. The controller serves as the options object, and aborting it removes
  // all three.
  useEffect(() => {
    const listening = new AbortController()
    for (const name of EVENTS) addEventListener(name, (event) => hear(event), listening)
    return () => listening.abort()
  }, [])

  // The card itself hears nothing of its subtasks: its row counts those that are seen here.
  const tellParent = useEffectEvent((subtaskDoneCount: number) => {
    const { cards } = projectLists(queries, { orgSlug, wsSlug, projectId })
    cards.change(patch<Card>(parentId, () => ({ subtaskDoneCount })))
  })
  useEffect(() => {
    // Without this check the parent would be set to 0 before its subtasks arrive. A loaded list
    // that is empty is another array, and does write 0.
    if (data !== NONE) tellParent(countDone(data))
  }, [data])

  const tick =
    updateCard &&
    (({ id }: Subtask, isDone: boolean) => {
      const status = isDone ? 'done' : 'open'
      const mark = (all: readonly Subtask[]) => all.map((task) => (task.id === id ? { ...task, status } : task))
      // The page tells of a failure, and the tick goes.
      void list.attempt<void>(mark as never, () => updateCard(id, { status })).catch(() => {})
    })
  return { unfolded, toggle, subtasks: data, error, tick }
}

export type Subtasks = ReturnType<typeof useSubtasks>
