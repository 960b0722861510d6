/*
 * Draws one foldable group of channels, which is both a drop target and a sortable list. Drag ids
 * carry a prefix for their kind, while the plain id travels in the data, where the drop handler of
 * the list reads it. Whether anything can be moved hangs on hands.onStep alone: if it is missing,
 * rows and group are disabled for dragging and the keys move nothing. The group passes the same
 * hands to each row, and a row moved by keyboard uses the shared stepped ref to regain focus.
 */
import { useDroppable } from '@dnd-kit/core'
import { SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { ChevronRight, Plus } from 'lucide-react'
import { memo, useEffect, useId, type KeyboardEvent, type MouseEvent, type RefObject } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { ChatSpace } from '../contract.ts'
import type { SpaceSection } from '../logic/spaces.ts'
import { ChatSpaceButton } from './ChatSpaceButton.tsx'
import { Unread } from './Unread.tsx'

/**
 * Channels and groups share one drag context, so the prefixes keep equal ids apart. ChannelList
 * looks for this prefix when it prefers channels over groups, so both must change together.
 */
export const channelDragId = (id: string) => `chat-channel:${id}`
export const categoryDropId = (id: string) => `chat-category:${id}`

export interface RowHands {
  isDense: boolean
  onOpen(space: ChatSpace): void
  onMenu(event: MouseEvent, space: ChatSpace): void
  /** Missing for whoever may not arrange channels. */
  onStep?: ((space: ChatSpace, by: 1 | -1) => void) | undefined
  /** The channel that was moved last by keyboard. */
  stepped: RefObject<string>
}

interface SortableProps {
  space: ChatSpace
  isOpen: boolean
  hands: RowHands
}

/** By hand, since the compiler remembers no single elements of a list: going elsewhere draws all channels anew otherwise. */
const SortableChatSpace = memo(function SortableSpace({ space, isOpen, hands }: SortableProps) {
  const { onStep, stepped } = hands
  // The hook supplies the pointer listeners for the button and the transform for the list item, so
  // the whole row shifts while the button is the handle.
  const { setNodeRef, node, listeners, transform, transition, isDragging } = useSortable({
    id: channelDragId(space.id),
    data: { spaceId: space.id },
    disabled: !onStep,
  })
  // In another group it is drawn anew: whoever moved it there goes on from it.
  useEffect(() => {
    // When a focused row is removed, the browser's focus falls back to the body. Only then does
    // the new row take it, so focus that has gone elsewhere meanwhile is not pulled back.
    if (stepped.current !== space.id || document.activeElement !== document.body) return
    node.current?.querySelector('button')?.focus()
  }, [stepped, space.id, node])
  const onKeyDown = (event: KeyboardEvent) => {
    // Arrows without Alt pass untouched, which leaves them to the handler of the surrounding list.
    if (!event.altKey || (event.key !== 'ArrowUp' && event.key !== 'ArrowDown')) return
    event.preventDefault()
    // Up is -1 and down is 1, counted in places of the list.
    onStep?.(space, event.key === 'ArrowUp' ? -1 : 1)
  }
  return (
    <li
      ref={setNodeRef}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      className={isDragging ? 'relative z-1 opacity-45' : ''}
    >
      <ChatSpaceButton
        {...listeners}
        space={space}
        isOpen={isOpen}
        isDense={hands.isDense}
        aria-keyshortcuts={onStep && 'Alt+ArrowUp Alt+ArrowDown'}
        onKeyDown={onKeyDown}
        onClick={() => hands.onOpen(space)}
        onContextMenu={(event) => hands.onMenu(event, space)}
      />
    </li>
  )
})

interface Props {
  section: SpaceSection
  openId: string
  hands: RowHands
  isFolded: boolean
  /** Tab comes to its head, since the open conversation is out of sight. */
  isStop: boolean
  onFold(): void
  /**
   * Missing, it leaves out the plus button in the head.
   */
  onCreate?: (() => void) | undefined
}

/** A group of channels, into which others can be dragged. */
export function ChatCategorySection({ section, openId, hands, isFolded, isStop, onFold, onCreate }: Props) {
  const t = useText()
  // Ties the head to its list for screen readers. A folded list is hidden rather than removed, so
  // the id still leads to an element.
  const listId = useId()
  // The drop area is the whole section with its head, so a channel can also be dropped on a group
  // that is folded or empty.
  const { setNodeRef, isOver } = useDroppable({
    id: categoryDropId(section.id),
    data: { categoryId: section.id },
    disabled: !hands.onStep,
  })
  // The sum stands in the head, folded or not: channels with 2, 0 and 3 unread messages show 5.
  const unread = section.spaces.reduce((sum, space) => sum + space.unread, 0)
  return (
    <section ref={setNodeRef} className={`group/section rounded-md ${isOver ? 'bg-accent/8' : ''}`}>
      <div className="flex h-7 items-center">
        <h3 className="min-w-0 flex-1">
          <button
            type="button"
            data-head
            tabIndex={isStop ? 0 : -1}
            aria-expanded={!isFolded}
            aria-controls={listId}
            onClick={onFold}
            className="flex w-full items-center gap-1 rounded-sm px-1.5 py-1 text-left text-xs font-medium text-muted hover:text-ink"
          >
            <ChevronRight
              size={12}
              aria-hidden
              className={`shrink-0 transition-transform duration-100 ${isFolded ? '' : 'rotate-90'}`}
            />
            <span className="truncate">{section.label}</span>
            <Unread count={unread} className="ml-1" />
          </button>
        </h3>
        {onCreate && (
          <IconButton
            data-head
            tabIndex={-1}
            size="sm"
            icon={<Plus />}
            label={t('appChat.createChannelIn', { group: section.label })}
            className="opacity-0 group-focus-within/section:opacity-100 group-hover/section:opacity-100"
            onClick={onCreate}
          />
        )}
      </div>
      <ul id={listId} hidden={isFolded} className="grid gap-px">
        <SortableContext
          items={section.spaces.map(({ id }) => channelDragId(id))}
          strategy={verticalListSortingStrategy}
        >
          {section.spaces.map((space) => (
            <SortableChatSpace key={space.id} space={space} isOpen={space.id === openId} hands={hands} />
          ))}
        </SortableContext>
      </ul>
    </section>
  )
}
