/*
 * Prepares what the page shows of the open scope and what can be done there. useBoard joins the
 * scope's columns and placements with the project's cards, and useScopeSlice lays the filters over
 * the result. useOperationSlices binds the operations to the person's rights and to the project's
 * lists. It also needs the current criteria, to notice when a card just made would stay hidden.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { Card } from '../../../api/cards.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { toIsoDate } from '../../../ui/dates/iso-date.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { countAttention } from '../logic/attention.ts'
import { matchesCardFilter, type CardFilterCriteria } from '../logic/card-filter.ts'
import { placeCards } from '../logic/placements.ts'
import type { ProjectPlace, ScopeData } from '../page-context.ts'
import { columnOperations } from './board-operations.ts'
import { cardOperations } from './card-operations.ts'
import { useCardFilters } from './filters.ts'
import { labelOperations } from './label-operations.ts'
import { useProjectLists } from './lists.ts'
import { useScopeRecords, type ProjectId } from './records.ts'
import { scopeOperations } from './scope-operations.ts'

/**
 * One array for every empty case, so that it stays the same object from one drawing to the next.
 */
const NONE: readonly never[] = []

/**
 * Without criteria the same array comes back, not a copy. A search of nothing but blanks counts as
 * none.
 */
const filtered = (cards: ScopeData['placedCards'], criteria: CardFilterCriteria) => {
  const { searchQuery, selectedColumnIds, filterLabelIds } = criteria
  return searchQuery.trim() || selectedColumnIds || filterLabelIds
    ? cards.filter((card) => matchesCardFilter(card, criteria))
    : cards
}

/** The columns and cards of a scope, apart from what filters them: thousands are not placed anew for each letter. */
function useBoard(id: ProjectId, scopeId: string | undefined, cards: readonly Card[]) {
  const { columns, tasks, failure } = useScopeRecords(id, scopeId)
  const now = useNow('day')
  // Columns and placements count only together: while one of them is missing, both are given as
  // empty. Once both are there, a failed later read is no longer reported, and what is known stays
  // on show.
  const isReady = scopeId !== undefined && columns !== undefined && tasks !== undefined
  const scopeTasks = (isReady && tasks) || NONE
  const placedCards = placeCards(cards, scopeTasks)
  return {
    isReady,
    failure: isReady ? null : failure,
    columns: (isReady && columns) || NONE,
    scopeTasks,
    placedCards,
    counts: countAttention(placedCards, toIsoDate(new Date(now))),
  }
}

/** The open scope, and what the filters leave of its cards. */
export function useScopeSlice(id: ProjectId, { scope, view }: ProjectPlace, cards: readonly Card[]) {
  const { isReady, failure, columns, scopeTasks, placedCards, counts } = useBoard(id, scope?.id, cards)
  const filters = useCardFilters(view?.id, columns)
  const { criteria, labelFilter, hasActiveFilters, toggleLabel, clearFilters } = filters
  const shownCards = filtered(placedCards, criteria)
  // A scope of null means that there is none, so nothing is loading. While it is undefined, the
  // slice counts as loading.
  const slice: ScopeData = {
    isLoading: scope !== null && !isReady && !failure,
    error: failure && safeErrorMessage(failure, text('api.scopes.fetchError')),
    columns,
    scopeTasks,
    placedCards,
    shownCards,
    counts,
    hasActiveFilters,
    labelFilter,
    toggleLabel,
    clearFilters,
  }

  const matchCount = shownCards.length
  // As an effect event the setter is no dependency: the count is told when the number changes, say
  // from 12 to 3, and not because the setter is a new function. On leaving, null takes the number
  // back.
  const count = useEffectEvent(filters.setMatchCount)
  useEffect(() => count(matchCount), [matchCount])
  useEffect(() => () => count(null), [])
  return { slice, criteria, isReady }
}

interface Surroundings {
  id: ProjectId
  isOwner: boolean
  place: ProjectPlace
  /** None while its columns are not known. */
  scopeId: string | undefined
  criteria: CardFilterCriteria
  clearFilters(): void
  showError(message: string | null): void
}

/** Tells of a new card that the filters hide, and offers to show it. */
function useHiddenCreatedCardNotice({
  criteria,
  clearFilters,
  place,
}: Pick<Surroundings, 'criteria' | 'clearFilters' | 'place'>) {
  const { addNotification } = useNotifications()
  // The store is made once and refilled after drawings in which one of the three has changed. The
  // callback may run long after the drawing that made it, and through the store it still finds the
  // filters of that moment.
  const [latest] = useState(() => createStore({ criteria, clearFilters, place }))
  useEffect(() => latest.set({ criteria, clearFilters, place }), [latest, criteria, clearFilters, place])
  return (card: Card & { columnId: string }) => {
    if (matchesCardFilter(card, latest.get().criteria)) return
    addNotification({
      type: 'info',
      message: text('card.createdHiddenByFilters', { title: card.title }),
      action: {
        label: text('card.createdHiddenShow'),
        // Read anew at the press, as the filters and the place may have changed while the notice
        // stood there. The filters go first, then the card opens.
        onAction() {
          latest.get().clearFilters()
          latest.get().place.openCard(card.id)
        },
      },
    })
  }
}

/** What can be done, by the person's rights. It changes when the scope does, not with each card. */
export function useOperationSlices({ id, isOwner, scopeId, showError, ...now }: Surroundings) {
  const lists = useProjectLists(id)
  const can = useProjectAbilities()
  const { addNotification } = useNotifications()
  const updateSearchParams = useUpdateSearchParams()
  const onCreated = useHiddenCreatedCardNotice(now)
  return {
    cards: cardOperations({ id, scopeId, lists, can, showError, onCreated }),
    columns: columnOperations({ id, scopeId, lists, can, showError }),
    labels: labelOperations({ id, lists, can, complain: (message) => addNotification({ type: 'error', message }) }),
    scopes: scopeOperations({
      id,
      scopeId,
      lists,
      can,
      isOwner,
      tell: (type, message) => addNotification({ type, message }),
      show: (panel, scope, view) =>
        updateSearchParams(
          (query) => {
            // If the dialog was closed or another one opened meanwhile, the address stays as it
            // is. Otherwise the new scope replaces the old one, and without a new view the old one
            // has to go too. Replacing the entry keeps the Back button from opening the dialog
            // again.
            if (query.get('projectPanel') !== panel) return
            query.delete('projectPanel')
            query.set('scope', scope)
            if (view) query.set('view', view)
            else query.delete('view')
          },
          { replace: true },
        ),
    }),
  }
}
