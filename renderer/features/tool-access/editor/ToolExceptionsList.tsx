/*
 * Makes the tools searchable, filterable and decidable by pointer or keyboard while drawing only a
 * window of rows. Typed text goes into `search` at once and into `filter` after a pause; `filter`
 * yields `found`, and `top` selects which part of it is drawn. Pointer and arrow keys both set the
 * active row, which the decision keys then act on. Decisions leave through `editing.decide`, and
 * the bulk control passes everything in `found`, drawn or not.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { ToolCatalog, ToolDecision } from '../../../api/tool-access.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { OpenEditing } from '../data/editing.ts'
import { filterTools, pluginsOf, searchTexts, type ToolFilter } from '../logic/filter.ts'
import { DecisionControl } from './ChoiceControl.tsx'
import { ToolAccessInfoTip, ToolAccessSectionHeader } from './ToolAccessInfoTip.tsx'
import { TOOL_ROW_HEIGHT, ToolDecisionRow } from './ToolDecisionRow.tsx'

/**
 * Has to match the list's `h-125`: 125 * 0.25rem is 500px at a root size of 16px. If it were
 * smaller than the real height, rows could be missing at the lower edge.
 */
const HEIGHT = 500
const TOOL_ROW_OVERSCAN = 5
const SETTLED_MS = 180
/** Rows above the one that a key went to. */
const LEAD = 2
/**
 * Compared with `event.key` exactly, so "a" allows but "A" does nothing.
 */
const KEYS: Record<string, ToolDecision> = { a: 'allow', r: 'ask', d: 'deny', Backspace: 'deny' }
/**
 * Keys pressed inside these belong to the control itself: "d" in a text field is a letter, not a
 * denial. The list element isn't among them, so it can have the focus and still take the
 * shortcuts.
 */
const OWN_KEYS = 'input, textarea, select, button, [contenteditable="true"]'

// Hooks of their own, so that the compiler remembers what they give: neither typing nor a decision looks through
// thousands of tools again.
const useSearchTexts = ({ tools }: ToolCatalog) => searchTexts(tools, useText())
function useFound({ work, verdicts }: OpenEditing, filter: ToolFilter) {
  const texts = useSearchTexts(work.catalog)
  return filterTools(verdicts, texts, filter)
}

/** Every tool with its decision. Only the rows near the window are drawn. */
export function ToolExceptionsList({ editing }: { editing: OpenEditing }) {
  const t = useText()
  const { isEditable, isPartialAccepted } = editing
  const box = useRef<HTMLUListElement>(null)
  const section = useRef<HTMLElement>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<ToolFilter>({ query: '', category: 'all', plugin: 'all' })
  const [activeRow, setActiveRow] = useState(0)
  // The index of the first visible row, not pixels. Scrolling within one row sets the same number
  // again, which gives React nothing new to draw.
  const [top, setTop] = useState(0)

  const found = useFound(editing, filter)
  // Clamped when read, so a filter that shortens the list needs no reset: an `activeRow` of 9 with
  // 3 tools found gives 2, and with none found it gives 0.
  const active = Math.max(0, Math.min(activeRow, found.length - 1))
  const start = Math.max(0, top - TOOL_ROW_OVERSCAN)
  // Six rows fill the height (500 / 92, rounded up), and ten more lie around them so that quick
  // scrolling meets no gaps. With `top` at 20, `start` is 15 and rows 15 to 30 are drawn.
  const rows = found.slice(start, start + Math.ceil(HEIGHT / TOOL_ROW_HEIGHT) + 2 * TOOL_ROW_OVERSCAN)

  // Merges into the latest filter, so that one field changes without losing the others. The list
  // returns to its start because the old offset means nothing among other results.
  const narrow = (changes: Partial<ToolFilter>) => {
    clearTimeout(timer.current)
    setFilter((last) => ({ ...last, ...changes }))
    box.current?.scrollTo({ top: 0 })
  }
  // The field follows each keystroke, while filtering waits for 180 ms without another one, as
  // each restarts the timer.
  const type = (next: string) => {
    setSearch(next)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => narrow({ query: next }), SETTLED_MS)
  }
  // A timer still running after unmount would set state on a list that is gone.
  useEffect(() => () => clearTimeout(timer.current), [])

  // Leaves two rows visible above the target: row 10 scrolls to (10 - 2) * 92 = 736, and rows 0 to
  // 2 scroll to 0.
  const scrollTo = (row: number) =>
    box.current?.scrollTo({ top: Math.max(0, (row - LEAD) * TOOL_ROW_HEIGHT), behavior: 'smooth' })
  // Counts from the clamped `active`, as `activeRow` may lie past the end. It stops at both ends
  // and doesn't wrap.
  const move = (by: number) => {
    const next = Math.max(0, Math.min(active + by, found.length - 1))
    setActiveRow(next)
    scrollTo(next)
  }
  // Computes the place because the active row may not be drawn. Its middle has to lie inside both
  // list and window: with the list's top at 100, row 3 and a scroll of 184, the row begins at 100
  // + 276 - 184 = 192 and its middle is at 238.
  const isInView = () => {
    const list = box.current?.getBoundingClientRect()
    if (!list) return false
    const from = list.top + active * TOOL_ROW_HEIGHT - box.current!.scrollTop
    const middle = from + TOOL_ROW_HEIGHT / 2
    return middle > Math.max(0, list.top) && middle < Math.min(window.innerHeight, list.bottom)
  }

  // As an effect event this reads the current `found`, `active` and `editing`, though its listener
  // is attached only once. The shortcut for the search field comes first, so it also works when
  // nothing is found.
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const target = event.target as Element
    const searchField = section.current?.querySelector('input')
    if (event.ctrlKey || event.metaKey) {
      // Other combinations stay with the browser, so Ctrl+A selects text and doesn't allow a tool.
      if (event.key.toLowerCase() !== 'k') return
      // The palette listens further out.
      event.preventDefault()
      event.stopPropagation()
      searchField?.focus()
      return
    }
    const step = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0
    if (event.altKey || found.length === 0) return
    // Arrow down leaves the search field for the list and then goes on to the step below. Other
    // keys in the field fall to the `OWN_KEYS` check and remain typing.
    if (target === searchField && step === 1) {
      // On from what was typed, without the way over the filters.
      if (search !== filter.query) narrow({ query: search })
      box.current?.focus()
    } else if (target.closest(OWN_KEYS)) return
    if (step) {
      event.preventDefault()
      return move(step)
    }
    const decision = Object.hasOwn(KEYS, event.key) ? KEYS[event.key] : undefined
    const verdict = found[active]
    // Returns before `preventDefault`, so that keys which decide nothing keep their usual effect.
    if (!decision || !verdict || !isEditable) return
    event.preventDefault()
    // Nobody decides about a tool that they don't see.
    if (isInView()) editing.decide([verdict.tool], decision)
    else {
      // Brings the list into the window and the row into the list. This press decides nothing; a
      // later one does, once the row is in view.
      box.current?.scrollIntoView({ block: 'nearest' })
      scrollTo(active)
    }
  })
  useEffect(() => {
    // Listening on the whole editor makes the shortcuts work outside the list too. When Activity
    // hides the expert view it runs this effect's cleanup, so no keys are taken while another view
    // is shown.
    const region = section.current?.closest<HTMLElement>('[data-tool-access]')
    const listener = (event: KeyboardEvent) => onKey(event)
    region?.addEventListener('keydown', listener)
    return () => region?.removeEventListener('keydown', listener)
  }, [])

  const categories = [
    { value: 'all', label: t('agent.toolAccess.allCategories') },
    { value: 'read', label: t('agent.category.read') },
    { value: 'write', label: t('agent.category.write') },
    { value: 'collab', label: t('agent.category.collab') },
  ] as const
  const plugins = [
    { value: 'all', label: t('agent.toolAccess.allProviders') },
    ...pluginsOf(editing.work.catalog).map((slug) => ({ value: slug, label: slug })),
  ]
  // An empty item of the full height, 92000px for 1000 tools, gives the scroll bar its true range,
  // and the drawn rows lie over it at computed places. Row numbers inside the map are `start +
  // at`, since `at` counts from the first drawn row only.
  return (
    <section ref={section}>
      <ToolAccessSectionHeader
        title={t('agent.toolAccess.exceptions')}
        description={t('agent.toolAccess.shortcuts')}
        tooltip={t('agent.toolAccess.exceptionsTooltip')}
      />
      <div className="mb-2 flex flex-wrap items-center gap-2">
        <SearchField value={search} onChange={type} label={t('agent.toolAccess.search')} className="w-55 grow" />
        <SelectField
          ariaLabel={t('agent.toolAccess.categoryFilter')}
          value={filter.category}
          options={[...categories]}
          onChange={(category) => narrow({ category })}
          dropdownMinWidth={180}
          className="w-37"
          triggerClassName="quillon-input quillon-input-compact"
        />
        <SelectField
          ariaLabel={t('agent.toolAccess.providerFilter')}
          value={filter.plugin}
          options={plugins}
          onChange={(plugin) => narrow({ plugin })}
          dropdownMinWidth={180}
          className="w-37"
          triggerClassName="quillon-input quillon-input-compact"
        />
      </div>
      <div className="mb-2 flex flex-wrap items-center justify-between gap-2">
        <p role="status" className="text-xs text-muted">
          {t('agent.toolAccess.matchCount', { count: found.length })}
        </p>
        <div className="flex items-center gap-1">
          <ToolAccessInfoTip text={t('agent.toolAccess.bulkTooltip')} />
          <DecisionControl
            value={null}
            label={t('agent.toolAccess.bulk')}
            disabled={!isEditable || found.length === 0}
            onChange={(decision) =>
              editing.decide(
                found.map(({ tool }) => tool),
                decision,
              )
            }
          />
        </div>
      </div>
      <ul
        ref={box}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and takes keys for its active row
        tabIndex={0}
        aria-label={t('agent.toolAccess.exceptions')}
        onScroll={(event) => setTop(Math.floor(event.currentTarget.scrollTop / TOOL_ROW_HEIGHT))}
        className="relative h-125 overflow-y-auto rounded-lg border border-line bg-surface -outline-offset-2"
      >
        {found.length === 0 && (
          <li className="grid h-full place-items-center px-6 text-center text-muted">{t('agent.toolAccess.empty')}</li>
        )}
        {found.length > 0 && (
          <li aria-hidden className="pointer-events-none" style={{ height: found.length * TOOL_ROW_HEIGHT }} />
        )}
        {rows.map((verdict, at) => (
          <ToolDecisionRow
            key={verdict.tool.id}
            verdict={verdict}
            isActive={start + at === active}
            disabled={!isEditable}
            isPartialAccepted={isPartialAccepted}
            style={{ top: (start + at) * TOOL_ROW_HEIGHT }}
            onPoint={() => setActiveRow(start + at)}
            onDecision={(decision) => editing.decide([verdict.tool], decision)}
            onReview={() => editing.review(verdict.tool)}
          />
        ))}
      </ul>
    </section>
  )
}
