/*
 * Shows a list of tabs next to the content of the active one, with full keyboard movement. The
 * caller owns the selection: clicks and keys only report an id through `onActiveChange`. Just the
 * active tab is in the Tab order, and the arrow, Home and End keys move both the selection and the
 * focus from there.
 */
import { useId, type KeyboardEvent, type ReactNode } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'

interface SwitcherEntry {
  /**
   * Has to be unique within the list, because it serves as the React key, as part of the DOM id
   * and as the value reported on a change.
   */
  id: string
  title: string
  subtitle: string
  badge: string
  activeBadge: string
  accent?: Hue
  content: ReactNode
}

interface Props {
  entries: SwitcherEntry[]
  activeId: string | null
  onActiveChange(id: string): void
}

/**
 * Both arrow axes do the same, since the tabs form a row on narrow screens and a column on wider
 * ones.
 */
const STEPS: Record<string, (at: number, count: number) => number> = {
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowRight: (at, count) => (at + 1) % count,
  // The count is added before the remainder because -1 % 3 is -1 in JavaScript. From the first of
  // 3 entries this gives (0 - 1 + 3) % 3 = 2, the last one.
  ArrowUp: (at, count) => (at - 1 + count) % count,
  ArrowLeft: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_at, count) => count - 1,
}

/** A few entries beside what the chosen one holds. */
export function LocalRunnerEntrySwitcher({ entries, activeId, onActiveChange }: Props) {
  const t = useText()
  const id = useId()
  // A null or unknown `activeId` gives -1 and so selects the first entry. That covers the time
  // before any choice and an active entry that has since left the list.
  const at = Math.max(
    0,
    entries.findIndex((entry) => entry.id === activeId),
  )
  const active = entries[at]
  // Reached only with an empty list, where index 0 holds nothing.
  if (!active) return null

  const move = (event: KeyboardEvent<HTMLElement>) => {
    const next = STEPS[event.key]?.(at, entries.length)
    // Compared with undefined because 0 is a valid target. Combinations with Alt, Ctrl or Meta are
    // left to the browser, for example Alt with the left arrow to go back.
    if (next === undefined || event.altKey || event.ctrlKey || event.metaKey) return
    // Keeps the arrow, Home and End keys from scrolling as well.
    event.preventDefault()
    onActiveChange(entries[next]!.id)
    // Relies on the tab list's direct children being the tab buttons in the order of `entries`. A
    // wrapper or an extra element among them would send the focus to the wrong place.
    const tab = event.currentTarget.children[next]
    // This works before the next render, because an element with `tabIndex` -1 can still take
    // focus from a script.
    if (tab instanceof HTMLElement) tab.focus()
  }
  return (
    <div className="flex flex-col overflow-hidden rounded-lg border border-line sm:flex-row">
      {/* oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the tabs inside have the focus */}
      <div
        role="tablist"
        aria-label={t('desktop.localRunners.share.apps')}
        className="flex shrink-0 gap-1 overflow-x-auto border-line p-1.5 max-sm:border-b sm:w-52 sm:flex-col sm:border-r"
        onKeyDown={move}
      >
        {entries.map(({ id: entryId, title, subtitle, badge, accent = 'blue' }, index) => (
          <button
            key={entryId}
            id={`${id}-${entryId}`}
            type="button"
            role="tab"
            aria-selected={index === at}
            aria-controls={index === at ? `${id}-panel` : undefined}
            tabIndex={index === at ? 0 : -1}
            style={hueStyle(accent)}
            className="relative flex shrink-0 items-center gap-2 rounded-md px-3 py-2 text-left -outline-offset-2 transition before:absolute before:inset-y-2 before:left-0 before:w-0.5 before:rounded-full hover:bg-hover aria-selected:bg-press aria-selected:before:bg-(--hue)"
            onClick={() => onActiveChange(entryId)}
          >
            <span className="min-w-0 flex-1">
              <span className="block truncate leading-4.5 font-medium">{title}</span>
              <span className="block truncate text-xs leading-4 text-muted">{subtitle}</span>
            </span>
            <span aria-hidden className="text-xs text-faint tabular-nums">
              {badge}
            </span>
          </button>
        ))}
      </div>
      <div id={`${id}-panel`} role="tabpanel" aria-labelledby={`${id}-${active.id}`} className="min-w-0 flex-1 p-3">
        <div className="mb-2 flex items-start gap-3">
          <div className="min-w-0 flex-1">
            <h4 className="leading-4.5 font-semibold">{active.title}</h4>
            <p className="text-xs leading-4 text-muted">{active.subtitle}</p>
          </div>
          <Badge>{active.activeBadge}</Badge>
        </div>
        {active.content}
      </div>
    </div>
  )
}
