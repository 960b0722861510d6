import { useEffect, useEffectEvent } from 'react'
import type { Card } from '../../../api/cards.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { Slot } from '../../../shell/Slot.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useListed } from '../data/listed.ts'
import { knownGone, keptDescription, rescueWords } from '../intro/description-copy.ts'
import { CardDetailContext, type CardProject } from '../data/card-context.ts'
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

/** A card, or one part of it, in a panel of the stack, with everything that its sections work with. */
export function CardPanel({ open, project, isRoot, columnName, place, onSaved, onClose }: Props) {
  const listed = useListed(open.card, project)
  const { addNotification } = useNotifications()
  const leave = useEffectEvent(async () => {
    // The editor of a description rescues its words itself, when it is closed.
    const isEditing = keptDescription(open.card.id).read() !== null
    if (open.card.parentTaskId && !isEditing && !knownGone.has(open.card.id))
      addNotification(await rescueWords(open.card.id))
    onClose()
  })
  useEffect(() => {
    if (listed.isGone) void leave()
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
