import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { GripVertical } from 'lucide-react'
import type { KeyboardEvent, ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'

export interface SortableRow {
  /** The handle. There is none while the list can't be put in order. */
  grip: ReactNode
  isDragging: boolean
}

interface Props {
  id: string
  label: string
  disabled: boolean
  children(row: SortableRow): ReactNode
}

export function SortableListItem({ id, label, disabled, children }: Props) {
  const t = useText()
  const { attributes, listeners, transform, transition, isDragging, ...sortable } = useSortable({ id, disabled })
  const { setNodeRef, setActivatorNodeRef } = sortable
  const press = listeners?.['onKeyDown']
  const onKeyDown = (event: KeyboardEvent) => {
    press?.(event)
    // It ends the move alone: dialogs and panels leave a key that was taken. The kit listens at the document.
    if (isDragging && event.key === 'Escape') event.preventDefault()
    else if (!isDragging && event.defaultPrevented) event.stopPropagation()
  }
  const grip = !disabled && (
    <button
      type="button"
      ref={setActivatorNodeRef}
      aria-label={t('sortable.dragHandle', { name: label })}
      aria-describedby={attributes['aria-describedby']}
      className={`grid h-8 w-5 shrink-0 touch-none place-items-center rounded-sm text-faint hover:text-ink ${isDragging ? 'cursor-grabbing' : 'cursor-grab'}`}
      {...listeners}
      onKeyDown={onKeyDown}
      // The row below may open something when it is pressed.
      onClick={(event) => event.stopPropagation()}
    >
      <GripVertical size={14} aria-hidden />
    </button>
  )
  return (
    <li
      ref={setNodeRef}
      style={{
        transform: CSS.Transform.toString(transform && { x: 0, y: transform.y, scaleX: 1, scaleY: 1 }),
        transition,
      }}
      className={isDragging ? 'relative z-1 rounded-md bg-elevated shadow-float outline outline-accent' : undefined}
    >
      {children({ grip, isDragging })}
    </li>
  )
}
