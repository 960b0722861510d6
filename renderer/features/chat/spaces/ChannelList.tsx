/*
 * Lists the channels in their groups and lets them be moved by mouse, touch or keyboard. A drag
 * records the channel for the overlay, findTarget picks what lies under the pointer, and drop
 * turns that into a group and a position for move. Keyboard steps come up from the rows through
 * onStep and go to step from the same hook, whose spoken text is put into a status region.
 */
import {
  closestCenter,
  DndContext,
  DragOverlay,
  MouseSensor,
  pointerWithin,
  TouchSensor,
  useSensor,
  useSensors,
  type CollisionDetection,
  type DragEndEvent,
} from '@dnd-kit/core'
import { useRef, useState } from 'react'
import type { ChatCategory } from '../../../api/chat.ts'
import { useStore } from '../../../core/store.ts'
import type { Chat, ChatSpace } from '../contract.ts'
import { categoryOf, sectionsOf } from '../logic/spaces.ts'
import { ChatCategorySection, type RowHands } from './ChatCategorySection.tsx'
import { setFolded } from './folding.ts'
import { ChatSpaceButton } from './ChatSpaceButton.tsx'
import { useChannelMoves } from './useChannelMoves.ts'

const nothing = () => undefined
/** The list says by itself where a channel went, in the reader's language. */
const SILENT = {
  announcements: { onDragStart: nothing, onDragOver: nothing, onDragEnd: nothing, onDragCancel: nothing },
  screenReaderInstructions: { draggable: '' },
}

/** The channel under the pointer, else the group around it. */
const findTarget: CollisionDetection = (drag) => {
  // A channel lies inside its group, so the pointer is often over both; the channel wins because
  // it gives an exact position. The prefix must match the one channelDragId writes. With nothing
  // under the pointer, the nearest centre counts.
  const under = pointerWithin(drag)
  const channels = under.filter(({ id }) => String(id).startsWith('chat-channel:'))
  if (channels.length) return channels
  return under.length ? under : closestCenter(drag)
}

interface Props {
  chat: Chat
  categories: ChatCategory[]
  channels: ChatSpace[]
  openId: string
  hands: Omit<RowHands, 'onStep' | 'stepped'>
  onCreate?: ((categoryId?: string) => void) | undefined
}

/** The channels under their groups. */
export function ChannelList({ chat, categories, channels, openId, hands, onCreate }: Props) {
  const { folded } = useStore(chat.state)
  const [dragged, setDragged] = useState<ChatSpace>()
  const sections = sectionsOf(categories, channels)
  // When the open channel is folded away or not in the list, no row can be the Tab stop, so the
  // heads of the groups become stops instead.
  const isOpenInSight = sections.some(
    ({ id, spaces }) => !folded.has(id) && spaces.some((space) => space.id === openId),
  )
  const { move, step, spoken } = useChannelMoves(chat, channels, sections)
  // A mouse must travel 6 pixels and a finger must rest for 250 ms before a drag begins, so that
  // clicks still open channels and swipes still scroll.
  const sensors = useSensors(
    useSensor(MouseSensor, { activationConstraint: { distance: 6 } }),
    useSensor(TouchSensor, { activationConstraint: { delay: 250, tolerance: 6 } }),
  )

  function drop({ active, over }: DragEndEvent) {
    setDragged(undefined)
    const id = active.data.current?.['spaceId'] as string | undefined
    const to = over?.data.current as { spaceId?: string; categoryId?: string } | undefined
    if (!id || !to) return
    // Groups carry a categoryId and no spaceId, so over a group the target stays undefined.
    const target = channels.find((space) => space.id === to.spaceId)
    const section = sections.find(({ id: category, spaces }) =>
      target ? spaces.includes(target) : category === to.categoryId,
    )
    if (!section) return
    // Over a channel, its index is the position. Over a group, the channel goes to the end, not
    // counting itself: a group of three gives 2 if it already holds the dragged channel, else 3.
    const at = target ? section.spaces.indexOf(target) : section.spaces.filter((space) => space.id !== id).length
    const categoryId = target ? categoryOf(target) : section.id
    // Sections whose id starts with "__" are passed by that id; for others the category counts.
    void move(id, section.id.startsWith('__') ? section.id : categoryId, at)
  }

  const stepped = useRef('')
  const onStep: RowHands['onStep'] = (space, by) => {
    // Set before the step, so that a row drawn anew in another group finds its own id there and
    // can take the focus back.
    stepped.current = space.id
    step(space, by)
  }
  // Without onStep the rows and groups also switch off dragging, so this one right governs both
  // ways of moving.
  const rowHands: RowHands = { ...hands, stepped, onStep: chat.rights.manageChannels ? onStep : undefined }
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={findTarget}
      accessibility={SILENT}
      onDragStart={({ active }) => setDragged(channels.find(({ id }) => id === active.data.current?.['spaceId']))}
      onDragCancel={() => setDragged(undefined)}
      onDragEnd={drop}
    >
      <div className="grid gap-2">
        {sections.map((section) => (
          <ChatCategorySection
            key={section.id}
            section={section}
            openId={openId}
            hands={rowHands}
            isFolded={folded.has(section.id)}
            isStop={!isOpenInSight}
            onFold={() => setFolded(chat, section.id, !folded.has(section.id))}
            onCreate={onCreate && (() => onCreate(section.id.startsWith('__') ? undefined : section.id))}
          />
        ))}
      </div>
      <DragOverlay dropAnimation={null}>
        {dragged && (
          <ChatSpaceButton space={dragged} isOpen={false} isDense={hands.isDense} className="bg-overlay shadow-float" />
        )}
      </DragOverlay>
      <p role="status" className="sr-only">
        {spoken}
      </p>
    </DndContext>
  )
}
