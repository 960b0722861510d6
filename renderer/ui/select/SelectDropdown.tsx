/*
 * Shows the open list of a select in a portal on the body, with an optional search field and
 * footer. Options are filtered by the search text, split into sections and drawn by OptionSection.
 * Key presses are handled in one place on the root, which asks the DOM for the reachable items
 * each time instead of keeping an active index, so real focus marks the current item. The parent
 * owns the open state: choosing and closing are reported to it, and while closing is set the
 * dropdown stays mounted but inert.
 */
import { Search } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState, type KeyboardEvent, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { textFor, useText } from '../../core/i18n.ts'
import { useAnchored, useDropdownClass, useOutsidePress } from '../behaviour/anchored.ts'
import { useEscapeToClose } from '../behaviour/escape.ts'
import { LAYERS, PORTAL } from '../behaviour/layers.ts'
import { isTextField } from '../menu/keyboard.ts'
import { findTyped, hasTabStopAhead, reachable, tabStopBeside, typeLetter } from './keyboard.ts'
import { filterOptions, toSections, type SelectOption } from './options.ts'
import { OptionSection } from './OptionSection.tsx'
import { placeDropdown } from './placement.ts'

export interface DropdownLook {
  dropdownMaxHeight?: number
  dropdownMinWidth?: number
  searchable?: boolean
  searchPlaceholder?: string
  emptyMessage?: string
  dropdownFooter?: ReactNode
}

interface Props<Value extends string> extends DropdownLook {
  trigger: RefObject<HTMLButtonElement | null>
  listId: string
  name: string
  value: Value | null | undefined
  options: SelectOption<Value>[]
  closing: boolean
  onChoose(value: Value): void
  onClose(): void
}

/**
 * Milliseconds between opening and moving focus into the dropdown.
 */
const FOCUS_MS = 30

/** Screens that enlarge their touch targets mark themselves; what they open elsewhere in the page is marked too. */
const markOf = (trigger: Element | null, name: string) =>
  trigger?.closest(`[${name}="true"]`) ? { [name]: 'true' } : {}

/**
 * Keeps the set of unfolded groups. The group of the chosen option starts unfolded, and when the
 * choice moves to another group that one is added while the rest stay as they were.
 */
function useExpandedGroups(chosen: string | undefined) {
  const [expanded, setExpanded] = useState(new Set(chosen ? [chosen] : []))
  const [known, setKnown] = useState(chosen)
  // State is set during render, so React renders again before showing the old folds. Storing the
  // new group in known ends the repetition and lets the user fold the chosen group afterwards.
  if (chosen !== known) {
    setKnown(chosen)
    if (chosen) setExpanded(new Set(expanded).add(chosen))
  }
  const toggle = (key: string) => {
    const next = new Set(expanded)
    // delete returns false if the key was not there, so an unfolded group folds and a folded one
    // unfolds. The copy gives React a new Set to notice.
    if (!next.delete(key)) next.add(key)
    setExpanded(next)
  }
  return [expanded, toggle] as const
}

export function SelectDropdown<Value extends string>({
  trigger,
  listId,
  name,
  value,
  options,
  ...props
}: Props<Value>) {
  const { closing, onChoose, onClose, searchable = false, dropdownFooter } = props
  const t = useText()
  const dropdown = useRef<HTMLDivElement>(null)
  const searchField = useRef<HTMLInputElement>(null)
  // Held in a ref because a typed letter alone changes nothing on screen.
  const typed = useRef({ text: '', at: 0 })
  const [search, setSearch] = useState('')
  const [expanded, toggleGroup] = useExpandedGroups(options.find((option) => option.value === value)?.group)
  const sections = toSections(filterOptions(options, search))
  const className = useDropdownClass(closing)
  const maxHeight = props.dropdownMaxHeight ?? 280
  useAnchored(dropdown, trigger, (box) =>
    placeDropdown(box, { count: options.length, searchable, maxHeight, minWidth: props.dropdownMinWidth ?? 0 }),
  )

  // Closes and hands focus back to the trigger. An outside press calls onClose alone, so focus is
  // not pulled back from what was pressed.
  const leave = () => {
    onClose()
    trigger.current?.focus({ preventScroll: true })
  }
  useEscapeToClose(!closing, leave)
  useOutsidePress([dropdown, trigger], onClose)

  // Focus goes to the search field if there is one, else to the selected item, else to the first.
  // A selected option in a folded group is not among the items.
  const enter = useEffectEvent(() => {
    if (!dropdown.current) return
    const items = reachable(dropdown.current)
    const target = searchField.current ?? items.find((item) => item.ariaSelected === 'true') ?? items[0]
    target?.focus()
  })
  // Also when it is opened again while it still closes.
  useEffect(() => {
    if (closing) return
    // The cleanup cancels the timer, so a dropdown closed within the delay does not take focus
    // afterwards.
    const timer = setTimeout(() => enter(), FOCUS_MS)
    return () => clearTimeout(timer)
  }, [closing])

  const onTab = (event: KeyboardEvent, root: HTMLElement) => {
    // Tab may stay inside if the footer or an option's action offers a further stop in that
    // direction; the browser then moves focus itself.
    const more = Boolean(dropdownFooter) || options.some(({ action }) => Boolean(action))
    if (more && hasTabStopAhead(root, event.target as Element, event.shiftKey)) return
    event.preventDefault()
    // The portal sits elsewhere in the document, so the browser's own order would not continue
    // from the trigger. The neighbour is looked up from the trigger instead.
    if (trigger.current) tabStopBeside(trigger.current, root, event.shiftKey)?.focus()
    onClose()
  }

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const root = event.currentTarget
    // Keys that belong to an input method are left alone. React also bubbles events out of nested
    // portals, hence the check that the target really lies inside this element.
    if (event.nativeEvent.isComposing || !root.contains(event.target as Node)) return
    if (event.key === 'Tab') return onTab(event, root)
    const searching = event.target === searchField.current
    // Other text fields inside, such as one in the footer, keep their keys apart from Tab.
    if (isTextField(event.target) && !searching) return

    const items = reachable(root)
    // This is -1 while focus is in the search field or on another control. ArrowDown then goes to
    // the first item and ArrowUp to the last.
    const at = items.findIndex((item) => item === document.activeElement)
    const go = (item: HTMLElement | undefined) => {
      event.preventDefault()
      item?.focus({ preventScroll: true })
      item?.scrollIntoView({ block: 'nearest' })
    }
    // Stops at the end without wrapping: with 5 items, index 4 stays at 4. An empty list yields
    // undefined, which go accepts.
    if (event.key === 'ArrowDown') return go(items[Math.min(at + 1, items.length - 1)])
    if (event.key === 'ArrowUp') return go(at < 0 ? items.at(-1) : items[Math.max(at - 1, 0)])
    // Enter in the search field clicks the first reachable option, skipping group headers.
    if (event.key === 'Enter' && searching) {
      event.preventDefault()
      return items.find((item) => item.role === 'option')?.click()
    }
    // From here on the keys edit the search text.
    if (searching) return
    if (event.key === 'Home') return go(items[0])
    if (event.key === 'End') return go(items.at(-1))
    if (event.key === 'Enter' || event.key === ' ') {
      if (at < 0) return
      // The browser would click as well, and a group would fold again.
      event.preventDefault()
      return items[at]!.click()
    }
    if (event.key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey) {
      // With a pause limit of 700 ms, "n" at 1000 and "e" at 1500 give "ne", while "e" at 1700
      // starts anew.
      typed.current = typeLetter(typed.current, event.key, event.timeStamp)
      const found = findTyped(items, document.activeElement, typed.current.text)
      if (found) go(found)
    }
  }

  // Taken from the unfiltered options, so the role and id do not change during a search.
  // SelectField applies the same test to choose what aria-controls names.
  const grouped = options.some(({ group }) => group)
  const searchText = props.searchPlaceholder ?? t('common.searchPlaceholder')
  return createPortal(
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the list inside
    <div
      ref={dropdown}
      {...PORTAL}
      {...markOf(trigger.current, 'data-project-orchestration')}
      {...markOf(trigger.current, 'data-card-relations')}
      role={grouped ? 'dialog' : 'presentation'}
      {...(grouped && { id: `${listId}-popup`, 'aria-label': name })}
      inert={closing}
      className={`quillon-select-dropdown fixed flex flex-col overflow-hidden ${LAYERS.dropdown} ${className}`}
      onKeyDown={onKeyDown}
      onBlur={({ relatedTarget, currentTarget }) => {
        // The trigger is exempt because its click toggles: closing on blur first would make that
        // click open the list again. A null relatedTarget also leaves it open.
        if (relatedTarget && !currentTarget.contains(relatedTarget) && relatedTarget !== trigger.current) onClose()
      }}
    >
      {searchable && (
        <label className="flex shrink-0 items-center gap-2 border-b border-line px-3.5">
          <Search size={14} aria-hidden className="shrink-0 text-faint" />
          <input
            ref={searchField}
            type="search"
            aria-label={searchText}
            placeholder={searchText}
            value={search}
            className="quillon-select-search"
            onChange={(event) => setSearch(event.target.value)}
            onPointerDown={(event) => event.stopPropagation()}
          />
        </label>
      )}
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-1">
        {sections.map((section, n) => (
          <OptionSection
            key={section.key ?? ''}
            section={section}
            listId={grouped ? `${listId}-${n}` : listId}
            name={name}
            value={value}
            expanded={!section.key || search.trim() !== '' || expanded.has(section.key)}
            onToggle={() => toggleGroup(section.key!)}
            onChoose={(option) => {
              onChoose(option.value)
              trigger.current?.focus({ preventScroll: true })
            }}
          />
        ))}
        {sections.length === 0 && (
          <p role="status" className="px-3 py-4 text-center text-xs text-muted">
            {props.emptyMessage ?? textFor('plugins.emptySearch', 'No results')}
          </p>
        )}
      </div>
      {dropdownFooter && <div className="shrink-0 border-t border-line p-1">{dropdownFooter}</div>}
    </div>,
    document.body,
  )
}
