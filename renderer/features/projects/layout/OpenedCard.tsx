import { useEffect, useEffectEvent } from 'react'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { useProjectData, useProjectPlace, useScopeData } from '../page-context.ts'
import { NotBuilt, useProjectSurroundings } from './NotBuilt.tsx'

/** The card that the address names, over whatever view or filter. One that isn't there any more leaves the address. */
export function OpenedCard() {
  const { cards } = useProjectData()
  const { scopeTasks } = useScopeData()
  const { module, scope, viewType, cardId, closeCard } = useProjectPlace()
  const surroundings = useProjectSurroundings()
  const card = cards.find(({ id }) => id === cardId)

  // The mind map has subtasks too, and opens them itself.
  const isElsewhere = viewType === 'mindmap'
  const isGone = cardId !== null && !card && !isElsewhere
  const forget = useEffectEvent(closeCard)
  useEffect(() => {
    if (isGone) forget()
  }, [isGone])

  const isShown = card && !isElsewhere && (module === 'tasks' || module === 'orchestration')
  const opened = isShown ? card : null
  if (!isFilled('projectCard'))
    return (
      opened && (
        <SlidePanel open title={opened.title} onClose={closeCard}>
          <NotBuilt name={opened.title} />
        </SlidePanel>
      )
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
