import { useDraggable } from '@dnd-kit/core'
import { useLayoutEffect, type KeyboardEvent } from 'react'
import { CardTile, type CardSurroundings } from '../../../cards/public.ts'
import type { PlacedCard } from '../../page-context.ts'

/** The element that says how things are moved by keyboard. */
export const DRAG_HELP_ID = 'board-drag-help'
/** The same for what else the keys do on a card. */
export const CARD_HELP_ID = 'board-card-help'

interface Props {
  card: PlacedCard
  around: CardSurroundings
  canMove: boolean
  /** For screen readers, and what they call a thing that can be moved. */
  name: string
  roleName: string
  isOpen: boolean
  /** Tab comes to this one of its column. */
  isStop: boolean
  /** It has the focus, or something in it. */
  hasFocus: boolean
  hasTools: boolean
  look: 'resting' | 'dragged' | 'carried'
  onKeyDown(event: KeyboardEvent<HTMLElement>): void
}

const LOOKS = { resting: '', dragged: 'scale-98 opacity-25', carried: 'rotate-1 shadow-float' }

/** A card's tile that can be picked up with mouse, finger and keyboard. */
export function BoardCard({ card, canMove, name, roleName, look, isStop, hasFocus, onKeyDown, ...tile }: Props) {
  const { setNodeRef, listeners, node } = useDraggable({ id: card.id, disabled: !canMove })
  // What can be pressed in a card is one Tab stop behind it. On the others it would stand between the columns.
  useLayoutEffect(() => {
    const controls = [...(node.current?.querySelectorAll<HTMLElement>('button') ?? [])]
    const stop = controls.find((control) => control === document.activeElement) ?? controls[0]
    for (const control of controls) control.tabIndex = hasFocus && control === stop ? 0 : -1
  })
  const grip = {
    ref: setNodeRef,
    ...listeners,
    tabIndex: isStop ? 0 : -1,
    'data-drag': card.id,
    'aria-describedby': canMove ? `${CARD_HELP_ID} ${DRAG_HELP_ID}` : CARD_HELP_ID,
    ...(canMove && { 'aria-roledescription': roleName }),
    onKeyDown,
  }
  return (
    <CardTile
      {...tile}
      card={card}
      className={`${LOOKS[look]} ${canMove ? 'cursor-grab' : 'cursor-pointer'}`}
      grip={{ role: 'group', 'aria-label': name, ...grip }}
    />
  )
}
