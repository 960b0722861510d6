/*
 * Gathers what a card tile needs from the project, the open scope and view, and the address.
 * Opening a card only changes the search parameters, so the address is what says which card is
 * open.
 */
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { toIsoDate } from '../../../ui/dates/iso-date.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import type { CardSurroundings } from '../../cards/public.ts'
import { useCardOperations, useProjectData, useProjectPlace } from '../page-context.ts'

/** What the tiles of the open scope need to know of their project. */
export function useCardSurroundings(): CardSurroundings {
  const { orgSlug, wsSlug, projectId, members, labels, customFields } = useProjectData()
  const { scope, view } = useProjectPlace()
  const { updateCard, duplicateCard, archiveCard, deleteCard } = useCardOperations()
  const updateSearchParams = useUpdateSearchParams()
  const today = toIsoDate(new Date(useNow('day')))
  // A missing scope or view adds no parameter at all, where spreading in its id directly would
  // fail on null.
  const query = new URLSearchParams({ ...(scope && { scope: scope.id }), ...(view && { view: view.id }) })
  return {
    orgSlug,
    wsSlug,
    route: `/o/${orgSlug}/w/${wsSlug}/projects/${projectId}?${query.toString()}`,
    ...(scope && { scopeId: scope.id }),
    members,
    labels,
    customFields,
    today,
    openCard: (cardId, screen) =>
      updateSearchParams((next) => {
        // The other parameters stay. The panel is removed when no screen is asked for, or the one
        // last opened would carry over to this card.
        next.set('card', cardId)
        next.delete('attention')
        if (screen) next.set('panel', screen)
        else next.delete('panel')
      }),
    updateCard,
    duplicateCard,
    archiveCard,
    deleteCard,
  }
}
