import { useLocation } from 'react-router'
import { Slot } from '../../../shell/Slot.tsx'
import { RemoteCardPanel, useArchivedMeanwhile } from '../../cards/public.ts'
import { useProjectData, useProjectPlace, useProjectSurroundings, useScopeData } from '../page-context.ts'

/** The card that the address names, over whatever view or filter. One that isn't there any more leaves the address. */
export function OpenedCard() {
  const { cards } = useProjectData()
  const { scopeTasks } = useScopeData()
  const { module, scope, viewType, cardId, closeCard } = useProjectPlace()
  const surroundings = useProjectSurroundings()
  const { search } = useLocation()
  const archived = useArchivedMeanwhile(cardId)
  const card = cards.find(({ id }) => id === cardId) ?? archived

  // The mind map has subtasks too, and opens them itself.
  const isElsewhere = viewType === 'mindmap'
  /** Subtasks and archived cards stand in no list: the panel looks for them, and says if there is none. */
  const isUnlisted = cardId !== null && !card && !isElsewhere
  const isShown = card && !isElsewhere && (module === 'tasks' || module === 'orchestration')
  const opened = isShown ? card : null
  if (isUnlisted)
    return (
      <RemoteCardPanel
        {...surroundings}
        open
        cardId={cardId}
        initialPanel={new URLSearchParams(search).get('panel')}
        onClose={closeCard}
      />
    )
  const isPlaced = scopeTasks.some(({ taskId }) => taskId === opened?.id)
  return (
    <Slot
      name="projectCard"
      {...surroundings}
      card={opened}
      scopeId={isPlaced && scope ? scope.id : null}
      onClose={closeCard}
    />
  )
}
