/*
 * Lists the blocks that fit the typed query and hands the chosen one to its caller, while the
 * focus stays in the text. Keys arrive through a listener on the whole page, the mouse through the
 * entries, and both work on one highlight. The caller owns the query and decides whether the menu
 * exists; the menu itself asks to be closed when a longer query finds nothing.
 */
import { useEffect, useEffectEvent, useId, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../../core/i18n.ts'
import { hueStyle } from '../../format/hues.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../../behaviour/layers.ts'
import { matchingCommands, type SlashCommand } from './blocks.ts'
import type { TypedMenu } from './typed.ts'
import { useMenuKeys, useSaysChoice } from './useMenuKeys.ts'

const WIDTH = 240
const MOST_HEIGHT = 340
/** With more letters than these, nobody is looking for a block any more. */
const LONGEST_MISS = 3

/**
 * Estimates the height from the number of entries, as nothing is drawn yet: 3 entries take 3 * 48
 * + 36 = 180. With 100 pixels left below, less than the 196 needed, the menu goes above and is
 * held by its lower edge, so a list that shrinks stays next to the line.
 */
function placeOf({ top, left, lineHeight }: TypedMenu['anchor'], count: number) {
  const height = Math.min(count * 48 + 36, MOST_HEIGHT)
  const isBelow = window.innerHeight - top > height + 16
  return {
    // Above, it stands on the line and does not cover it.
    ...(isBelow ? { top: Math.max(8, top) } : { bottom: window.innerHeight - top + lineHeight + 8 }),
    left: Math.max(8, Math.min(left, window.innerWidth - WIDTH)),
    width: WIDTH,
    maxHeight: MOST_HEIGHT,
  }
}

interface Props {
  commands: SlashCommand[]
  query: string
  anchor: TypedMenu['anchor']
  onSelect(command: SlashCommand): void
  onClose(): void
}

/** Blocks to insert, by what was typed after `/`. */
export function SlashMenu({ commands, query, anchor, onSelect, onClose }: Props) {
  const t = useText()
  const list = useRef<HTMLDivElement>(null)
  const id = useId()
  const [highlight, setHighlight] = useState({ query, at: 0 })
  const found = matchingCommands(commands, query, t)
  // A highlight counts only for the query it was set under, so a new letter starts again at the
  // first entry. The upper bound gives -1 when nothing is found, and `chosen` is then undefined.
  const at = highlight.query === query ? Math.min(highlight.at, found.length - 1) : 0
  // Wraps at both ends: one up from 0 in a list of 5 gives (-1 + 5) % 5 = 4. Needs at least one
  // entry, as a remainder by zero is NaN.
  const move = (next: number) => setHighlight({ query, at: (next + found.length) % found.length })

  const isMiss = found.length === 0 && query.length > LONGEST_MISS
  const close = useEffectEvent(onClose)
  useEffect(() => {
    if (isMiss) close()
  }, [isMiss])
  useEffect(() => {
    // The first child is the title, so entry 0 is child 1.
    list.current?.children[at + 1]?.scrollIntoView({ block: 'nearest' })
  }, [at])

  useMenuKeys((event) => {
    // What shows nothing takes nothing: the keys are the text's.
    if (found.length === 0) return false
    if (event.key === 'ArrowDown') move(at + 1)
    else if (event.key === 'ArrowUp') move(at - 1)
    else if (event.key === 'Enter' && !event.shiftKey) onSelect(found[at]!)
    else {
      // Marked as used but passed on, because the listener that closes the menu on Escape sits
      // with the owner of its state.
      if (event.key === 'Escape') event.preventDefault()
      return false
    }
    return true
  })
  const chosen = found[at]
  useSaysChoice(list, id, chosen && `${id}${chosen.titleKey}`)
  if (found.length === 0) return null
  return createPortal(
    <div
      {...PORTAL}
      ref={list}
      id={id}
      data-quillon-slash-menu
      role="listbox"
      aria-label={t('slashCommand.blocks')}
      className={`quillon-dropdown quillon-menu overflow-y-auto ${LAYERS.dropdown}`}
      style={placeOf(anchor, found.length)}
      {...keepEventsInside}
    >
      <div className="px-2.5 py-1.5 text-2xs font-semibold text-faint">{t('slashCommand.blocks')}</div>
      {found.map((command, index) => {
        const { titleKey, descriptionKey, icon: Icon, color } = command
        const isOn = index === at
        return (
          <div
            key={titleKey}
            id={`${id}${titleKey}`}
            role="option"
            tabIndex={-1}
            aria-selected={isOn}
            className={`flex min-h-12 items-center gap-2.5 rounded-md px-2.5 py-1 ${isOn ? 'bg-press' : ''}`}
            onMouseDown={(event) => {
              // Keeps the focus and the cursor in the text, which the choice then edits.
              event.preventDefault()
              onSelect(command)
            }}
            onMouseMove={() => {
              if (!isOn) move(index)
            }}
          >
            <Icon aria-hidden size={16} style={hueStyle(color)} className={isOn ? 'text-(--hue)' : 'text-muted'} />
            <span className="min-w-0 flex-1">
              <span className="block truncate">{t(titleKey)}</span>
              <span className="block truncate text-xs text-muted">{t(descriptionKey)}</span>
            </span>
            {isOn && (
              <span aria-hidden className="text-faint">
                ↵
              </span>
            )}
          </div>
        )
      })}
    </div>,
    document.body,
  )
}
