/*
 * Draws the floating, searchable list from which a field takes a workflow value. The steps are
 * turned into a catalog, the query and the type filters cut it down, and what is left is drawn in
 * groups. A click on an option, or Enter in the search box, hands its path to the field and then
 * asks to close. The query and the open state live with the caller, so typing and closing only go
 * out through callbacks.
 */
import { Search } from 'lucide-react'
import { useEffect, useId, useRef, type KeyboardEvent, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../../core/i18n.ts'
import { useAnchored, useDropdownClass, useOutsidePress } from '../../../ui/behaviour/anchored.ts'
import { useEscapeToClose } from '../../../ui/behaviour/escape.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../../../ui/behaviour/layers.ts'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'
import { hasTabStopAhead, tabStopBeside } from '../../../ui/select/keyboard.ts'
import { computeStepDisplayNumbers } from '../model/analysis.ts'
import type { Steps } from '../model/links.ts'
import type { VariableCatalogEntry } from '../variables/catalog.ts'
import { toTemplateToken } from '../model/tokens.ts'
import { useVariableCatalog } from './start-config-context.ts'
import { filterVariableOptions, type VariableFilter } from './template-text.ts'
import { VariableTypeChip } from './VariableTypeChip.tsx'

interface Props extends VariableFilter {
  steps: Steps
  /**
   * Gives the list its place, takes the focus back on Escape, and is where Tab goes on from.
   */
  anchorRef: RefObject<HTMLElement | null>
  align?: 'start' | 'end'
  /**
   * False leaves the focus where it is, for a field that is typed in while the list is open.
   */
  autoFocusSearch?: boolean
  /** Belongs to the field, which may be asking while somebody types. */
  query: string
  onQueryChange(query: string): void
  /**
   * Gets the bare path, such as `card.title`. The braces are shown in the list but not handed
   * over.
   */
  onInsert(path: string): void
  onClose(): void
}

/**
 * The order here is the order on screen. `satisfies` checks that each id is a group of the
 * catalog, but not that each group has a row: options of a group without one would pass the filter
 * and never be drawn.
 */
const GROUPS = [
  { id: 'inputs', title: 'pipelines.variables.startInputs', mark: 'S', hue: 'violet' },
  { id: 'variables', title: 'pipelines.variables.customVariables', mark: 'V', hue: 'blue' },
  { id: 'native', title: 'pipelines.variables.nativeVariables', mark: 'N', hue: 'slate' },
] as const satisfies { id: VariableCatalogEntry['group']; hue: Hue; [more: string]: string }[]

const [WIDTH, HEIGHT, LOWEST, MARGIN] = [360, 300, 168, 8]

/** Below the field, or above it where only there is room. */
function place(anchor: DOMRect, align: 'start' | 'end') {
  const page = { width: window.innerWidth, height: window.innerHeight }
  // On a page 320 wide this gives 304, and the clamp on `left` below then comes to 8 on both
  // sides.
  const width = Math.min(WIDTH, page.width - 2 * MARGIN)
  const left = align === 'start' ? anchor.left : anchor.right - width
  // Goes above only if the full height doesn't fit below and does fit above. On a page 800 high, a
  // field from 600 to 640 needs 948 below, so the list goes above with `bottom` 208. On a page 500
  // high, a field from 250 to 290 has too little room on either side: the list stays below at 298,
  // cut to 190.
  const isAbove = anchor.bottom + MARGIN + HEIGHT > page.height && anchor.top > HEIGHT
  const top = Math.min(anchor.bottom + MARGIN, page.height - 80)
  // Just one of `top` and `bottom` is set. Held by its bottom edge, a list above the field stays
  // next to it when a search makes it shorter.
  return {
    width,
    left: Math.min(Math.max(MARGIN, left), page.width - width - MARGIN),
    top: isAbove ? undefined : top,
    bottom: isAbove ? page.height - anchor.top + MARGIN : undefined,
    maxHeight: Math.max(LOWEST, Math.min(HEIGHT, isAbove ? anchor.top - 2 * MARGIN : page.height - top - 12)),
  }
}

const FOCUS_MS = 40

interface OptionProps {
  option: VariableCatalogEntry
  /** Of the step that returns it, as the canvas shows it. */
  stepNumber: number | undefined
  mark: string
  hue: Hue
  onInsert(): void
}

function VariableOption({ option, stepNumber, mark, hue, onInsert }: OptionProps) {
  const t = useText()
  const { value, label, description, type, sourceStepLabel } = option
  // The type and the details are hidden from the button's name, which is thus the token alone, and
  // come back as its description through these two ids.
  const detailsId = useId()
  // Preventing the default of the press keeps the focus, and with it the caret, where it was; the
  // click still comes.
  return (
    <button
      type="button"
      aria-describedby={`${detailsId}-type ${detailsId}`}
      className="flex w-full items-start gap-2 rounded-md px-2 py-1.5 text-left transition hover:bg-hover"
      onPointerDown={(event) => event.preventDefault()}
      onMouseDown={(event) => event.preventDefault()}
      onClick={onInsert}
    >
      <span
        aria-hidden
        style={hueStyle(hue)}
        className="grid size-5 shrink-0 place-items-center rounded-xs bg-(--hue)/15 text-2xs font-semibold text-(--hue)"
      >
        {mark}
      </span>
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2">
          <span className="min-w-0 flex-1 truncate font-mono text-xs leading-5">{toTemplateToken(value)}</span>
          <span id={`${detailsId}-type`} aria-hidden className="flex">
            <VariableTypeChip type={type} />
          </span>
        </span>
        <span id={detailsId} aria-hidden>
          <span className="block truncate text-2xs leading-4 text-muted">{description || label}</span>
          {sourceStepLabel && (
            <span className="block truncate text-2xs leading-4 text-faint">
              {stepNumber === undefined
                ? sourceStepLabel
                : t('pipelines.variables.fromStep', { step: stepNumber, label: sourceStepLabel })}
            </span>
          )}
        </span>
      </span>
    </button>
  )
}

/** The values that can be named, to search and choose from. */
export function VariablePicker({ steps, anchorRef, align = 'end', autoFocusSearch = true, ...props }: Props) {
  const { query, onQueryChange, onInsert, onClose } = props
  const t = useText()
  const picker = useRef<HTMLDivElement>(null)
  const search = useRef<HTMLInputElement>(null)
  // `props` still carries the two filter fields of `VariableFilter`; the rest of it is ignored
  // there.
  const options = filterVariableOptions(useVariableCatalog(steps), query, props)
  // Keyed by a step's place in the list, which isn't the number people see. A value that comes
  // from no step is looked up under -1, finds nothing and shows no number.
  const numbers = computeStepDisplayNumbers(steps)
  const className = useDropdownClass()
  useAnchored(picker, anchorRef, (anchor) => place(anchor, align))
  useOutsidePress([picker, anchorRef], onClose)
  useEscapeToClose(true, () => {
    // Asked before closing, while the picker can still hold the focus. Somebody who types in the
    // field itself keeps the focus there, and nothing is moved.
    if (picker.current?.contains(document.activeElement)) anchorRef.current?.focus()
    onClose()
  })
  useEffect(() => {
    if (!autoFocusSearch) return
    const timer = setTimeout(() => search.current?.focus(), FOCUS_MS)
    // A picker that closes within the delay must not reach for the focus afterwards.
    return () => clearTimeout(timer)
  }, [autoFocusSearch])

  const insert = (path: string) => {
    onInsert(path)
    onClose()
  }
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // While an input method composes a word, Enter and Tab belong to it and must not choose or
    // close.
    if (event.nativeEvent.isComposing) return
    // Only from the search box: on an option, Enter already clicks that option, and acting here
    // too would insert the first one instead.
    if (event.key === 'Enter' && event.target === search.current && options[0]) {
      event.preventDefault()
      insert(options[0].value)
    }
    // The list stands at the end of the page: Tab goes on from its field.
    if (event.key !== 'Tab' || hasTabStopAhead(event.currentTarget, event.target as Element, event.shiftKey)) return
    // Reached only when no control inside is left in the direction of Tab. If nothing is found
    // beside the field either, the focus stays, but the list closes all the same.
    event.preventDefault()
    if (anchorRef.current) tabStopBeside(anchorRef.current, event.currentTarget, event.shiftKey)?.focus()
    onClose()
  }
  // `onKeyDown` stands behind the spread handlers, so it wins over one of the same name. With an
  // empty query and no options at all, both the hint about custom variables and the empty result
  // are shown.
  return createPortal(
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys belong to the controls inside
    <div
      ref={picker}
      {...PORTAL}
      role="dialog"
      aria-label={t('pipelines.variables.insertVariable')}
      className={`fixed flex flex-col overflow-hidden ${LAYERS.dropdown} ${className}`}
      {...keepEventsInside}
      onKeyDown={onKeyDown}
    >
      <label className="flex shrink-0 items-center gap-2 border-b border-line px-3.5">
        <Search size={14} aria-hidden className="shrink-0 text-faint" />
        <input
          ref={search}
          type="search"
          aria-label={t('pipelines.variables.searchPlaceholder')}
          placeholder={t('pipelines.variables.searchPlaceholder')}
          value={query}
          className="quillon-select-search"
          onChange={(event) => onQueryChange(event.target.value)}
        />
      </label>
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-1">
        {!query.trim() && !options.some(({ group }) => group === 'variables') && (
          <p className="px-2 py-1.5 text-2xs leading-4 text-muted">{t('pipelines.variables.noCustomVariables')}</p>
        )}
        {options.length === 0 && (
          <p role="status" className="px-3 py-4 text-center text-xs text-muted">
            {t('pipelines.variables.noResults')}
          </p>
        )}
        {GROUPS.map(({ id, title, mark, hue }) => {
          const members = options.filter(({ group }) => group === id)
          // A group without matches leaves out its heading too.
          if (!members.length) return null
          return (
            <div key={id} role="group" aria-label={t(title)}>
              <p aria-hidden className="px-2 pt-2 pb-1 text-2xs leading-4 font-semibold text-faint">
                {t(title)}
              </p>
              {members.map((option) => (
                <VariableOption
                  key={option.value}
                  option={option}
                  stepNumber={numbers.get(option.sourceStepIndex ?? -1)}
                  mark={mark}
                  hue={hue}
                  onInsert={() => insert(option.value)}
                />
              ))}
            </div>
          )
        })}
      </div>
    </div>,
    document.body,
  )
}
