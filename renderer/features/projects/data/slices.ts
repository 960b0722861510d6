import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import type { Card } from '../../../api/cards.ts'
import type { ProjectProgressStatuses } from '../../../api/progress-statuses.ts'
import type { Project } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { toIsoDate } from '../../../ui/dates/iso-date.ts'
import { useNow } from '../../../ui/useNow.ts'
import { countAttention } from '../logic/attention.ts'
import { matchesCardFilter, type CardFilterCriteria } from '../logic/card-filter.ts'
import { placeCards } from '../logic/placements.ts'
import type { ProjectOperations, ProjectPlace, ScopeData } from '../page-context.ts'
import { columnOperations } from './board-operations.ts'
import { cardOperations } from './card-operations.ts'
import { useCardFilters } from './filters.ts'
import { projectLists } from './lists.ts'
import { useScopeRecords, projectKeys, type ProjectId } from './records.ts'
import { scopeOperations } from './scope-operations.ts'

const NONE: readonly never[] = []

/** The open scope's columns and cards, and what the filters leave of them. */
export function useScopeSlice(id: ProjectId, { scope, view }: ProjectPlace, cards: readonly Card[]) {
  const { columns, tasks } = useScopeRecords(id, scope?.id)
  const isReady = scope !== null && columns.data !== undefined && tasks.data !== undefined
  const failure = isReady ? null : (columns.error ?? tasks.error)
  const shownColumns = (isReady && columns.data) || NONE
  const scopeTasks = (isReady && tasks.data) || NONE

  const { criteria, setMatchCount, ...filters } = useCardFilters(view?.id, shownColumns)
  const placedCards = placeCards(cards, scopeTasks)
  const shownCards = useShownCards(placedCards, criteria)
  const today = toIsoDate(new Date(useNow('day')))
  const counts = countAttention(placedCards, today)

  const count = useEffectEvent(setMatchCount)
  useEffect(() => count(shownCards.length), [shownCards.length])
  useEffect(() => () => count(null), [])

  const slice: ScopeData = {
    isLoading: scope !== null && !isReady && !failure,
    error: failure && safeErrorMessage(failure, text('api.scopes.fetchError')),
    columns: shownColumns,
    scopeTasks,
    placedCards,
    shownCards,
    counts,
    ...filters,
  }
  return { slice, criteria, isReady }
}

/** A hook of its own, so that it is worked out only when one of these changes. */
function useShownCards(cards: ScopeData['placedCards'], criteria: CardFilterCriteria) {
  const { searchQuery, selectedColumnIds, filterLabelIds } = criteria
  const isFiltered = searchQuery.trim() !== '' || selectedColumnIds !== null || filterLabelIds !== null
  return isFiltered
    ? cards.filter((card) => matchesCardFilter(card, { searchQuery, selectedColumnIds, filterLabelIds }))
    : cards
}

interface Surroundings {
  id: ProjectId
  project: Project
  place: ProjectPlace
  /** None while its columns are not known. */
  scopeId: string | undefined
  criteria: CardFilterCriteria
  clearFilters(): void
  showError(message: string | null): void
}

/** What can be done, by the person's rights. It changes when the scope does, not with each card. */
export function useOperationSlices({ id, project, place, scopeId, criteria, clearFilters, showError }: Surroundings) {
  const { orgSlug, wsSlug, projectId } = id
  const queries = useQueryClient()
  const can = useProjectAbilities()
  const { addNotification } = useNotifications()
  const updateSearchParams = useUpdateSearchParams()
  const lists = projectLists(queries, id)

  const [latest] = useState(() => createStore({ criteria, clearFilters, place }))
  useEffect(() => latest.set({ criteria, clearFilters, place }), [latest, criteria, clearFilters, place])
  const tell = (type: 'success' | 'error', message: string) => addNotification({ type, message })
  const onCreated = (card: Card & { columnId: string }) => {
    if (matchesCardFilter(card, latest.get().criteria)) return
    addNotification({
      type: 'info',
      message: text('card.createdHiddenByFilters', { title: card.title }),
      action: {
        label: text('card.createdHiddenShow'),
        onAction() {
          latest.get().clearFilters()
          latest.get().place.openCard(card.id)
        },
      },
    })
  }
  const keys = projectKeys({ orgSlug, wsSlug, projectId })
  const statuses = () => queries.getQueryData<ProjectProgressStatuses>(keys.progress)?.statuses ?? NONE
  return {
    cards: cardOperations({ id, scopeId, lists, can, statuses, showError, onCreated }),
    columns: columnOperations({ id, scopeId, lists, can, showError }),
    scopes: scopeOperations({
      id,
      scopeId,
      lists,
      can,
      isOwner: project.myRole === 'owner',
      tell,
      show: (panel, scope, view) =>
        updateSearchParams(
          (query) => {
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

export type OperationSlices = ReturnType<typeof useOperationSlices>
export type { ProjectOperations }
