/*
 * Moves a card under another one or out to a tree of its own, in the cloud and in the list of the
 * map. `hang` checks the move, changes the card's parent and its place on the board in separate
 * requests as needed, and reads both again. One move runs at a time, and a failure goes to the
 * error line while the list is refreshed.
 */
import { useRef, useState } from 'react'
import { addScopeTask, removeScopeTask } from '../../../../api/scopes.ts'
import { useProjectAbilities } from '../../../../contexts/project-abilities.ts'
import { meaningOf, safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useErrorLine } from '../../../../ui/behaviour/useErrorLine.ts'
import type { LiveList } from '../../../../core/live-list.ts'
import { useBoardWork, useCardOperations, useProjectData, useScopeData } from '../../../projects/public.ts'
import { rerootSubtree } from '../model/forest.ts'
import { validateReparent, type Forest } from '../model/reparent.ts'
import type { MapCards } from './map-cards.ts'

interface Map {
  scopeId: string
  forest: Forest
  list: LiveList<MapCards>
  /** Shows the tree that a card begins. */
  onRooted(cardId: string): void
}

/**
 * Hangs cards under one another. The first card of a tree has a place on the board, those below it have none: both are
 * changed together, one card at a time.
 */
export function useRegroup({ scopeId, forest, list, onRooted }: Map) {
  const t = useText()
  const { moveCard, editCard } = useProjectAbilities()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { scopeTasks, columns } = useScopeData()
  const { updateCard } = useCardOperations()
  const { readPlaces } = useBoardWork()
  const { message: error, show: setError } = useErrorLine()
  const [savingId, setSavingId] = useState<string | null>(null)
  // Beside the state, since that changes only with the next render: a second call before it must
  // be stopped too.
  const isSaving = useRef(false)
  const at = [orgSlug, wsSlug, projectId, scopeId] as const

  const problemOf = (cardId: string, parentId: string | null) => {
    const problem = validateReparent(cardId, parentId, forest)
    return problem && t(problem)
  }
  const hang = async (cardId: string, parentId: string | null) => {
    const card = forest.cards.get(cardId)
    if (!card || !updateCard || isSaving.current) return
    // Filters may hide a card that stands on the board.
    const isPlaced = scopeTasks.some(({ taskId }) => taskId === cardId)
    const isSame = (card.parentTaskId ?? null) === parentId
    // Nothing to do for a root on the board or a child off it. A child that still has a place goes
    // on, just to lose it.
    if (isSame && isPlaced === !parentId) return
    const problem = problemOf(cardId, parentId)
    setError(problem ?? '')
    if (problem) return

    isSaving.current = true
    setSavingId(cardId)
    try {
      if (!parentId) {
        // The card's column may not be on the board; then the first one takes it.
        const column = columns.find(({ id }) => id === card.columnId) ?? columns[0]
        if (!isPlaced)
          await addScopeTask(...at, cardId, column?.id).catch((failure: unknown) => {
            // Somebody else has just placed it.
            if (meaningOf(failure) !== 'overtaken') throw failure
          })
        list.change((cards) => rerootSubtree(cards, cardId))
        onRooted(cardId)
      }
      if (!isSame) await updateCard(cardId, { parentTaskId: parentId })
      // The place goes only after the parent is set, and a new root gets its place before the
      // parent is cut: when the second request fails, the card still has both.
      if (parentId && isPlaced) await removeScopeTask(...at, cardId)
      await Promise.all([readPlaces(scopeId), list.reload()])
    } catch (failure) {
      setError(safeErrorMessage(failure, t('mindmap.reparentGenericError')))
      list.refresh()
    }
    isSaving.current = false
    setSavingId(null)
  }
  return {
    mayRegroup: moveCard && editCard && updateCard !== undefined,
    error,
    setError,
    savingId,
    problemOf,
    hang: (cardId: string, parentId: string | null) => void hang(cardId, parentId),
  }
}
