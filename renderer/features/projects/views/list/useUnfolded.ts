import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Card, Subtask } from '../../../../api/cards.ts'
import { useSubtasks } from '../../../cards/public.ts'
import { projectLists } from '../../data/lists.ts'
import { patch } from '../../logic/list-changes.ts'
import { useCardOperations, useProjectData } from '../../page-context.ts'

/** How long the subtasks take to leave. */
const FOLD_MS = 180

const countDone = (subtasks: readonly Subtask[]) =>
  subtasks.filter(({ status, archived }) => status === 'done' && !archived).length

/** Which card shows its subtasks, one at most, and what can be done with them. */
export function useUnfolded() {
  const data = useProjectData()
  const { updateCard } = useCardOperations()
  const queries = useQueryClient()
  const [unfolded, setUnfolded] = useState<{ id: string; isLeaving: boolean } | null>(null)
  const { subtasks, isKnown, error, list } = useSubtasks(data, unfolded?.id ?? null)

  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])
  const toggle = (id: string) => {
    clearTimeout(timer.current)
    const isLeaving = unfolded?.id === id && !unfolded.isLeaving
    setUnfolded({ id, isLeaving })
    if (isLeaving) timer.current = setTimeout(() => setUnfolded(null), FOLD_MS)
  }

  // The card itself hears nothing of its subtasks: its row counts those that are seen here.
  const tellParent = useEffectEvent((subtaskDoneCount: number) => {
    if (unfolded) projectLists(queries, data).cards.change(patch<Card>(unfolded.id, () => ({ subtaskDoneCount })))
  })
  useEffect(() => {
    if (isKnown) tellParent(countDone(subtasks))
  }, [subtasks, isKnown])

  const tick =
    updateCard &&
    ((subtask: Subtask, isDone: boolean) => {
      const status = isDone ? 'done' : 'open'
      // The page tells of a failure, and the tick goes.
      void list
        .attempt(
          patch<Subtask>(subtask.id, () => ({ status })),
          () => updateCard(subtask.id, { status }, subtask),
        )
        .catch(() => {})
    })
  return { unfolded, toggle, subtasks, error, tick }
}

export type Unfolded = ReturnType<typeof useUnfolded>
