/*
 * Draws the list of things to mention and steers it by keyboard and pointer. The entries come in
 * ready from outside; visibleItems picks those of the current level, and a stack of opened levels
 * remembers the way back. Keys and rows end in the same open, goBack and choose, so both act
 * alike. The highlight is stored by id and tied to what is showing, and a layout effect places the
 * menu in the window.
 */
import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../../core/i18n.ts'
import { useOutsidePress } from '../../behaviour/anchored.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../../behaviour/layers.ts'
import { useMenuKeys, useSaysChoice } from '../menus/useMenuKeys.ts'
import { CATEGORIES, type MentionItem } from './item.ts'
import { BACK, canOpen, levelOf, visibleItems, type Level } from './levels.ts'
import { MentionRow } from './MentionRow.tsx'
import { placeMentionMenu } from './placement.ts'

export interface MentionMenuProps {
  items: MentionItem[]
  /** Where the menu starts, in the window: just below the caret. */
  position: { top: number; left: number; lineHeight?: number }
  trigger: string
  query: string
  onSelect(item: MentionItem): void
  onClose(): void
  /** The left arrow, where no level is left to go back to. */
  onRootBack?(): void
}

/** Folders stand under the heading of the documents. */
const headingOf = ({ category }: MentionItem) => (category === 'folder' ? 'document' : category)

/** People, cards, projects, documents and commands to name in a text. Whoever shows it hides it after a choice. */
export default function MentionMenu({ items, position, trigger, query, ...on }: MentionMenuProps) {
  const t = useText()
  const menu = useRef<HTMLDivElement>(null)
  const menuId = useId()
  // The category is part of the DOM id, so a project and a card with the same id stay apart.
  const idOf = ({ category, id }: MentionItem) => `${menuId}${category}-${id}`
  const pointer = useRef<{ x: number; y: number }>(undefined)
  // The way into the opened places, outermost first. Empty means the top level.
  const [levels, setLevels] = useState<Level[]>([])
  const level = levels.at(-1)
  const shown = visibleItems(items, { trigger, query, level }, t)
  /** The highlighted entry, as long as the menu shows the same thing. */
  const showing = `${trigger}${query}\n${level?.id ?? ''}`
  // Stored together with what was showing: after typing or opening a level the two differ, and the
  // highlight falls back to the first entry without an effect to reset it.
  const [highlight, setHighlight] = useState({ showing, id: '' })
  // An entry that has gone gives -1, which becomes the first.
  const at = Math.max(0, highlight.showing === showing ? shown.findIndex(({ id }) => id === highlight.id) : 0)
  // Wraps at both ends. With six entries, up from 0 asks for at(-1), the last, and down from 5
  // gives 6 % 6 = 0.
  const highlightAt = (index: number) => setHighlight({ showing, id: shown.at(index % shown.length)?.id ?? '' })

  const open = (item: MentionItem) => setLevels([...levels, levelOf(item)])
  const goBack = () => {
    setLevels(levels.slice(0, -1))
    // In this render levels still holds the old stack, so at(-2) is the level about to show. The
    // text must be built just like showing, or the highlight on the place being left would be
    // lost.
    setHighlight({ showing: `${trigger}${query}\n${levels.at(-2)?.id ?? ''}`, id: level?.id ?? '' })
  }
  // The entry that leads back is handled here, so onSelect does not get to see it.
  const choose = (item: MentionItem) => (item.id === BACK ? goBack() : on.onSelect(item))

  useSaysChoice(menu, menuId, shown[at] && idOf(shown[at]))
  useOutsidePress([menu], on.onClose)
  // True means that the menu used the key and it goes no further; with false it reaches the
  // listeners around the text.
  useMenuKeys((event) => {
    const item = shown[at]
    switch (event.key) {
      case 'ArrowUp':
        highlightAt(at - 1)
        return true
      case 'ArrowDown':
        highlightAt(at + 1)
        return true
      case 'Enter':
      case 'Tab':
        // With Shift, both keys stay with the text.
        if (event.shiftKey) return false
        if (item) choose(item)
        return true
      case 'ArrowRight':
        if (!canOpen(item)) return false
        open(item)
        return true
      case 'ArrowLeft':
        if (level) goBack()
        else if (on.onRootBack) on.onRootBack()
        else return false
        return true
      case 'Escape':
        // The key goes on to what is around the text.
        event.preventDefault()
        on.onClose()
        return false
      default:
        return false
    }
  })

  const { top, left, lineHeight } = position
  // Runs before the browser paints, so the menu is not seen at a wrong place first. The number of
  // entries changes its height, so it is placed again then.
  useLayoutEffect(() => {
    const place = () => {
      const element = menu.current
      if (!element) return
      // The scroll height counts the rows that are out of sight too, where offsetHeight would give
      // just the height already cut.
      const drawn = { width: element.offsetWidth, height: element.scrollHeight + 2 }
      const at = placeMentionMenu({ anchor: { top, left, lineHeight }, drawn, count: shown.length, window })
      for (const [name, px] of Object.entries(at)) element.style[name as keyof typeof at] = `${px}px`
    }
    place()
    window.addEventListener('resize', place)
    return () => window.removeEventListener('resize', place)
  }, [top, left, lineHeight, shown.length])
  useEffect(() => {
    menu.current?.querySelector('[data-highlighted="true"]')?.scrollIntoView({ block: 'nearest' })
  }, [at, showing])

  // Stands behind the hooks, as React needs them to run in the same order in every render.
  if (shown.length === 0) return null
  return createPortal(
    <div
      {...PORTAL}
      ref={menu}
      id={menuId}
      data-quillon-mention-menu
      role="listbox"
      aria-label={t('mention.label')}
      className={`quillon-dropdown quillon-menu w-[min(352px,calc(100vw-20px))] overflow-y-auto ${LAYERS.dropdown}`}
      {...keepEventsInside}
    >
      {shown.map((item, index) => {
        const heading = headingOf(item)
        const { heading: key, icon: Icon } = CATEGORIES[heading]
        // Relies on the entries being sorted by category: a heading appears where it differs from
        // the one before. Folders followed by documents share a single heading.
        const isFirst = heading !== 'back' && (index === 0 || headingOf(shown[index - 1]!) !== heading)
        return (
          <div key={`${item.category}:${item.id}`} role="presentation">
            {isFirst && (
              <div className="flex items-center gap-1.5 px-2 py-1.5 text-2xs font-semibold text-faint">
                <Icon aria-hidden size={12} />
                {t(key)}
              </div>
            )}
            <MentionRow
              id={idOf(item)}
              item={item}
              isOn={index === at}
              onChoose={() => choose(item)}
              onOpen={() => open(item)}
              onPointerMove={({ clientX: x, clientY: y }) => {
                // A list that scrolls under a pointer at rest leaves the highlight to the keys.
                const before = pointer.current
                // The first move only notes where the pointer is, so a menu that opens under it
                // does not take the highlight.
                pointer.current = { x, y }
                if (before && (before.x !== x || before.y !== y) && index !== at) highlightAt(index)
              }}
            />
          </div>
        )
      })}
    </div>,
    document.body,
  )
}
