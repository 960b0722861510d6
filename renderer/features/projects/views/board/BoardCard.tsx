import { useDraggable } from '@dnd-kit/core'
import type { KeyboardEvent } from 'react'
import { CardTile, type CardSurroundings } from '../../../cards/public.ts'
import type { PlacedCard } from '../../page-context.ts'

/** The element that says how things are moved by keyboard. */
export const DRAG_HELP_ID = 'board-drag-help'

interface Props {
  card: PlacedCard
  around: CardSurroundings
  canMove: boolean
  /** For screen readers, and what they call a thing that can be moved. */
  name: string
  roleName: string
  isOpen: boolean
  hasTools: boolean
  look: 'resting' | 'dragged' | 'carried'
  onKeyDown(event: KeyboardEvent<HTMLElement>): void
}

const LOOKS = { resting: '', dragged: 'scale-98 opacity-25', carried: 'rotate-1 shadow-float' }

/** A card's tile that can be picked up with mouse, finger and keyboard. */
export function BoardCard({ card, canMove, name, roleName, look, onKeyDown, ...tile }: Props) {
  const { setNodeRef, listeners } = useDraggable({ id: card.id, disabled: !canMove })
  const grip = canMove && {
    ref: setNodeRef,
    ...listeners,
    tabIndex: 0,
    'data-drag': card.id,
    'aria-roledescription': roleName,
    'aria-describedby': DRAG_HELP_ID,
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
