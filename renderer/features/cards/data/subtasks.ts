import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { listCardSubtasks, toldCard, type Card, type Subtask } from '../../../api/cards.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { cardKeys, type ProjectIds } from './card-keys.ts'
import { useMissed } from './missed.ts'

const NONE: readonly Subtask[] = []
const EVENTS = ['ws:card:created', 'ws:card:updated', 'ws:card:deleted'] as const

/** Takes a subtask as somebody has just changed it: it may have come from another card, or gone to one. */
export const takeSubtask =
  (parentId: string, subtask: Card) =>
  (all: readonly Subtask[]): readonly Subtask[] => {
    const at = all.findIndex(({ id }) => id === subtask.id)
    if (subtask.parentTaskId !== parentId || subtask.archived) return at < 0 ? all : all.toSpliced(at, 1)
    if (at < 0) return [...all, toldCard(subtask)]
    return all[at]!.updatedAt > subtask.updatedAt ? all : all.with(at, toldCard(subtask, all[at]))
  }

/** The subtasks of a card, as everybody changes them. Without a card there are none. */
export function useSubtasks(project: ProjectIds, parentId: string | null) {
  const { orgSlug, wsSlug, projectId } = project
  const queryKey = cardKeys(project, parentId ?? '').subtasks
  const { data, isLoading, isFetchedAfterMount, error } = useQuery({
    queryKey,
    queryFn: (): Promise<readonly Subtask[]> => listCardSubtasks(orgSlug, wsSlug, projectId, parentId!),
    enabled: parentId !== null,
  })
  const list = useLiveList<readonly Subtask[]>(queryKey)
  useMissed(list.refresh)
  const hear = useEffectEvent(({ detail }: WindowEventMap[(typeof EVENTS)[number]]) => {
    if (!('card' in detail)) list.change((all) => all.filter(({ id }) => id !== detail.cardId))
    // What a card changes, its subtasks may inherit.
    else if (detail.card.id === parentId) list.refresh()
    else if (parentId) list.change(takeSubtask(parentId, detail.card))
  })
  useEffect(() => {
    const listening = new AbortController()
    for (const name of EVENTS) addEventListener(name, (event) => hear(event), listening)
    return () => listening.abort()
  }, [])
  return {
    subtasks: data ?? NONE,
    isKnown: data !== undefined,
    /** Read since somebody looks at them, and not only known from an earlier visit. */
    isCurrent: data !== undefined && isFetchedAfterMount && !error,
    isLoading,
    error: error && safeErrorMessage(error, text('api.cards.fetchSubtasksError')),
    list,
  }
}
