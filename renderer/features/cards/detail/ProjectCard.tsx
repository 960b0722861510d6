/*
 * Connects the card detail to a project page. Lists, members and callbacks come from the contexts
 * of the project, while the open screen and the attention item are read from the query of the
 * address and written back there, so a reload keeps them.
 */
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import type { Slots } from '../../../core/features.ts'
import { useCardOperations, useProjectData, useScopeData } from '../../projects/public.ts'
import { panelOfScreen } from '../logic/screens.ts'
import CardDetailHost from './CardDetailHost.tsx'

/** The card that the address of a project page names, with the screen on which it is. */
export default function ProjectCard({ card, scopeId, onClose }: Slots['projectCard']) {
  const query = new URLSearchParams(useLocation().search)
  const updateSearchParams = useUpdateSearchParams()
  const { orgSlug, wsSlug, projectId, members, labels, customFields, cards } = useProjectData()
  const { columns, placedCards } = useScopeData()
  const { cardSaved, cardDeleted } = useCardOperations()
  // The column is found through the placed card. Without a card, or with one that isn't placed,
  // the name is undefined.
  const place = placedCards.find(({ id }) => id === card?.id)
  return (
    <CardDetailHost
      card={card}
      project={{ orgSlug, wsSlug, projectId, scopeId, members, labels, customFields, cards }}
      columnName={columns.find(({ id }) => id === place?.columnId)?.name}
      panel={query.get('panel')}
      attentionId={query.get('attention')}
      onPanelChange={(screen, attentionId) =>
        updateSearchParams(
          (next) => {
            // A missing value removes its parameter, so no old attention id lingers. Opening an
            // attention item adds a history entry, which Back can undo; other changes replace the
            // current one.
            if (screen) next.set('panel', panelOfScreen(screen))
            else next.delete('panel')
            if (attentionId) next.set('attention', attentionId)
            else next.delete('attention')
          },
          { replace: screen !== 'attention' },
        )
      }
      onClose={onClose}
      onSaved={cardSaved}
      onDeleted={cardDeleted}
    />
  )
}
