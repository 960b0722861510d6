import {
  closestCenter,
  DndContext,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
  type Announcements,
  type DragEndEvent,
  type UniqueIdentifier,
} from '@dnd-kit/core'
import { arrayMove, SortableContext, sortableKeyboardCoordinates, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { useRef, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { SortableListItem, type SortableRow } from './SortableListItem.tsx'

interface Props<Item extends { id: string }> {
  items: readonly Item[]
  /** Gets every id in its new place. The rows go back unless the owner hands them over in that order at once. */
  onReorder(ids: string[]): void
  /** What a row is called, for people who hear the list. */
  getLabel(item: Item): string
  renderRow(item: Item, row: SortableRow, index: number): ReactNode
  disabled?: boolean
  className?: string
}

/** What is said during a move. The kit reports the row as lying over itself at once, which would cut off the first words. */
function useAnnouncements(ids: readonly string[], nameOf: (id: UniqueIdentifier) => string): Announcements {
  const t = useText()
  const hasMoved = useRef(false)
  const placeOf = (id: UniqueIdentifier) => ({ position: ids.indexOf(String(id)) + 1, total: ids.length })
  return {
    onDragStart({ active }) {
      hasMoved.current = false
      return t('sortable.picked', { name: nameOf(active.id) })
    },
    onDragOver({ active, over }) {
      if (!over || (!hasMoved.current && over.id === active.id)) return undefined
      hasMoved.current = true
      return t('sortable.moved', { name: nameOf(active.id), ...placeOf(over.id) })
    },
    onDragEnd: ({ active, over }) =>
      over
        ? t('sortable.dropped', { name: nameOf(active.id), ...placeOf(over.id) })
        : t('sortable.cancelled', { name: nameOf(active.id) }),
    onDragCancel: ({ active }) => t('sortable.cancelled', { name: nameOf(active.id) }),
  }
}

/** A short list that people put in order, with a handle or the keyboard. */
export function SortableList<Item extends { id: string }>({ items, getLabel, renderRow, ...props }: Props<Item>) {
  const { onReorder, disabled = false, className = '' } = props
  const t = useText()
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 5 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const ids = items.map(({ id }) => id)
  const announcements = useAnnouncements(ids, (id) => {
    const item = items.find((other) => other.id === id)
    return item ? getLabel(item) : String(id)
  })
  const drop = ({ active, over }: DragEndEvent) => {
    const from = ids.indexOf(String(active.id))
    const to = over ? ids.indexOf(String(over.id)) : -1
    if (from >= 0 && to >= 0 && from !== to) onReorder(arrayMove(ids, from, to))
  }
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      accessibility={{ announcements, screenReaderInstructions: { draggable: t('sortable.instructions') } }}
      onDragEnd={drop}
    >
      <SortableContext items={ids} strategy={verticalListSortingStrategy} disabled={disabled}>
        <ul className={className}>
          {items.map((item, index) => (
            <SortableListItem key={item.id} id={item.id} label={getLabel(item)} disabled={disabled}>
              {(row) => renderRow(item, row, index)}
            </SortableListItem>
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  )
}
