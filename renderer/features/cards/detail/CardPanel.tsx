import { useEffect, useEffectEvent, useState } from 'react'
import type { Card } from '../../../api/cards.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { Slot } from '../../../shell/Slot.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { takeSubtask, useSubtasks } from '../data/subtasks.ts'
import { CardDetailContext, type CardProject } from './card-context.ts'
import { CardScreens } from './CardScreens.tsx'
import { ItemPanel } from './ItemPanel.tsx'
import { useOwnPlace, type CardPlace } from './place.ts'
import { cardHeading, type OpenPanel } from './stack.ts'
import { useDetail } from './useDetail.ts'

interface Props {
  open: OpenPanel
  project: CardProject
  /** It shows the card that was opened, or a part of it. */
  isRoot: boolean
  columnName: string | null
  /** For the card at the bottom, whose screen others choose too. */
  place: CardPlace | undefined
  onSaved(card: Card): void
  onClose(): void
}

/** The newest record of an open card, from the list in which it stands. */
function useListed({ card }: OpenPanel, project: CardProject) {
  const { parentTaskId: parentId } = card
  const { subtasks, isKnown, list } = useSubtasks(project, parentId)
  const found = (parentId ? subtasks : project.cards).find(({ id }) => id === card.id)
  const [wasThere, setWasThere] = useState(false)
  if (found && !wasThere) setWasThere(true)
  return {
    card: found ?? card,
    /** Somebody has deleted it, or put it into the archive. */
    isGone: !found && (wasThere || (parentId !== null && isKnown)),
    takeSubtask: (saved: Card) => parentId && list.change(takeSubtask(parentId, saved)),
  }
}

/** A card, or one part of it, in a panel of the stack, with everything that its sections work with. */
export function CardPanel({ open, project, isRoot, columnName, place, onSaved, onClose }: Props) {
  const listed = useListed(open, project)
  const leave = useEffectEvent(onClose)
  useEffect(() => {
    if (listed.isGone) leave()
  }, [listed.isGone])

  const own = useOwnPlace(open.card.id)
  const item = open.kind === 'item' ? open.item : null
  const detail = useDetail({
    card: listed.card,
    columnName,
    item,
    project,
    isRoot,
    keep(card) {
      listed.takeSubtask(card)
      onSaved(card)
    },
  })
  return (
    <CardDetailContext value={detail}>
      {open.kind === 'item' && <ItemPanel item={open.item} />}
      {open.kind === 'attention' && (
        <Slot name="cardAttention" fallback={<PaneLoading />} attentionId={open.attentionId} onClose={onClose} />
      )}
      {open.kind === 'card' && (
        <>
          <PanelHeader title={cardHeading(detail.card)} />
          <CardScreens {...(place ?? own)} />
        </>
      )}
    </CardDetailContext>
  )
}
