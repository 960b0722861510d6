/*
 * Draws one entry of the mention menu: a mark, the label with an optional second line, and an
 * arrow where the entry can be opened. It keeps no state; the menu tells it whether it is
 * highlighted and receives its events. Presses are handled on mouse down with the default
 * prevented, which is what leaves the caret in the text.
 */
import { Bot, ChevronRight } from 'lucide-react'
import type { PointerEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { hueStyle } from '../../format/hues.ts'
import { CATEGORIES, type MentionItem } from './item.ts'
import { canOpen } from './levels.ts'

function Mark({ item, isOn }: { item: MentionItem; isOn: boolean }) {
  // People get the first letter of their label in a circle, agents a robot. The other categories
  // take icon and colour from CATEGORIES.
  if (item.category === 'member')
    return (
      <span
        aria-hidden
        className={`grid size-6 shrink-0 place-items-center rounded-full text-2xs font-semibold text-white ${item.isAgent ? 'quillon-avatar-agent' : 'quillon-avatar-blue'}`}
      >
        {item.isAgent ? <Bot size={14} /> : item.label.charAt(0).toUpperCase()}
      </span>
    )
  const isCommand = item.category === 'command'
  // A command looks like what it is about: one with command "task" gets the icon and colour of a
  // card. Without that it falls back to the look of commands.
  const { hue, icon: Icon } = CATEGORIES[(isCommand && item.command) || item.category]
  const ground = isCommand ? (isOn ? 'bg-(--hue)/24' : 'bg-(--hue)/12') : 'bg-hover'
  return (
    <span
      aria-hidden
      style={hueStyle(hue)}
      className={`grid size-6 shrink-0 place-items-center rounded-sm text-(--hue) ${ground}`}
    >
      <Icon size={14} />
    </span>
  )
}

interface Props {
  /**
   * The DOM id, made by the menu, not the id of the item.
   */
  id: string
  item: MentionItem
  isOn: boolean
  onChoose(): void
  onOpen(): void
  onPointerMove(event: PointerEvent): void
}

export function MentionRow({ id, item, isOn, onChoose, onOpen, onPointerMove }: Props) {
  const t = useText()
  return (
    <div
      id={id}
      role="option"
      tabIndex={-1}
      aria-selected={isOn}
      data-highlighted={isOn}
      className={`flex items-center gap-2.5 rounded-md px-2 py-1.5 ${isOn ? 'bg-press' : ''}`}
      onMouseDown={(event) => {
        // The text keeps the focus.
        event.preventDefault()
        onChoose()
      }}
      onPointerMove={onPointerMove}
    >
      <Mark item={item} isOn={isOn} />
      <span className="min-w-0 flex-1">
        <span className="block truncate">{item.label}</span>
        {item.sublabel && <span className="line-clamp-2 text-xs text-muted">{item.sublabel}</span>}
      </span>
      {isOn && (
        <span aria-hidden className="text-faint">
          ↵
        </span>
      )}
      {canOpen(item) && (
        // For the mouse alone: the arrow key does the same, and an option holds no buttons.
        <span
          aria-hidden
          title={t('mention.openFolder')}
          className="grid size-7 shrink-0 cursor-pointer place-items-center rounded-md text-muted transition hover:bg-hover hover:text-ink"
          onMouseDown={(event) => {
            event.preventDefault()
            // Without this the press would also reach the row and choose the entry, before the
            // click could open it.
            event.stopPropagation()
          }}
          onClick={onOpen}
        >
          <ChevronRight size={14} />
        </span>
      )}
    </div>
  )
}
