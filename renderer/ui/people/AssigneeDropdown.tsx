/*
 * A searchable list for choosing several members, filtered by kind. The selection belongs to the
 * parent and changes only through `onToggle` and `onClear`; the search words, the kind, the
 * highlighted row and the number of drawn rows are kept here. On each render the members are freed
 * of duplicates, then filtered and ordered, and the highlight is an index into that result. The
 * focus can stay in the search field, because keys bubble to the outer element, which moves the
 * highlight or toggles its row.
 */
import { useId, useState, type KeyboardEvent } from 'react'
import { useText } from '../../core/i18n.ts'
import { ListSearch } from '../menu/ListSearch.tsx'
import { wrappedTarget } from '../menu/wrap.ts'
import { AssigneeOption } from './AssigneeOption.tsx'
import {
  isOfKind,
  MAX_ASSIGNEES,
  orderAssigneeCandidates,
  uniqueMembers,
  type Assignable,
  type AssigneeKind,
} from './assignees.ts'

interface Props {
  members: Assignable[]
  selectedUserIds: string[]
  onToggle(userId: string): void
  /**
   * Without it the header has no button to clear the selection.
   */
  onClear?(): void
  autoFocusSearch?: boolean
  showHeader?: boolean
  compact?: boolean
  /** What screen readers call the list; otherwise it is about a card. */
  label?: string
  /** Where somebody can be who is not among the members. */
  missingHint?: string | undefined
}

/** A workspace can have a thousand members: rows are drawn as they come near. */
const PAGE = 50

/**
 * Each filter with the key of its text. 'all' is the one chip that stays enabled when its count is
 * 0.
 */
const KINDS = [
  ['all', 'card.assigneeFilterAll'],
  ['people', 'card.people'],
  ['agents', 'card.agents'],
] as const

export function AssigneeDropdown({ members, selectedUserIds, onToggle, onClear, ...look }: Props) {
  const { autoFocusSearch = false, showHeader = true, compact = false } = look
  const t = useText()
  const label = look.label ?? t('card.assignee')
  const listId = useId()
  const [query, setQuery] = useState('')
  const [kind, setKind] = useState<AssigneeKind>('all')
  const [chosenIndex, setActive] = useState(0)
  // A lower limit: the list also draws 50 rows past the highlighted one. End in a list of 300
  // makes row 299 active and draws them all, so ListSearch finds the row that it scrolls to.
  const [drawn, setDrawn] = useState(PAGE)

  const everyone = uniqueMembers(members)
  const listed = orderAssigneeCandidates(everyone, { query, kind, selectedIds: selectedUserIds })
  // The list can shrink below the stored index. With index 7 and three rows left this gives 2;
  // with none it gives 0, and `activeId` is undefined.
  const active = Math.min(chosenIndex, Math.max(0, listed.length - 1))
  const activeId = listed[active]?.userId
  const full = selectedUserIds.length >= MAX_ASSIGNEES

  const onKeyDown = (event: KeyboardEvent) => {
    // While an input method is composing, arrows and Enter belong to its own suggestions.
    if (event.nativeEvent.isComposing) return
    // Keeps the field from moving its cursor and an enclosing menu or popover from acting on the
    // same key.
    const consume = () => {
      event.preventDefault()
      event.stopPropagation()
    }
    const next = wrappedTarget(event.key, active, listed.length - 1)
    if (next !== undefined) {
      consume()
      // In an empty list the last index is -1, and ArrowUp or End would store it. The key is still
      // consumed.
      if (listed.length) setActive(next)
    } else if (event.key === 'Escape' && query) {
      // Escape first empties the search. With no words left it is not consumed, and can close what
      // surrounds the list.
      consume()
      setQuery('')
      setActive(0)
    } else if (event.key === 'Enter' && activeId && !(event.target instanceof HTMLButtonElement)) {
      // At the limit Enter still removes a chosen person but adds nobody. When the focus is on a
      // button, Enter is left to that button.
      if (full && !selectedUserIds.includes(activeId)) return
      consume()
      onToggle(activeId)
    }
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the keys belong to the search and its list
    <div data-menu-isolated className="flex min-h-0 flex-col gap-2 p-1" onKeyDown={onKeyDown}>
      {showHeader && (
        <div className="flex h-6 items-center gap-2 px-1.5 text-xs font-semibold">
          {label}
          {selectedUserIds.length > 0 && <span className="text-muted tabular-nums">{selectedUserIds.length}</span>}
          {selectedUserIds.length > 0 && onClear && (
            <button type="button" className="ml-auto rounded-xs font-medium text-accent-text" onClick={onClear}>
              {t('common.clear')}
            </button>
          )}
        </div>
      )}
      <ListSearch
        takesFocus={autoFocusSearch}
        label={t('card.assigneeSearchPlaceholder')}
        listId={listId}
        activeId={activeId}
        value={query}
        onChange={(words) => {
          // New words give a new list, in which the old index would point at somebody else.
          setQuery(words)
          setActive(0)
        }}
      />
      <div role="group" aria-label={t('card.assigneeFilter')} className="flex shrink-0 gap-1">
        {KINDS.map(([value, label]) => {
          // Counted over everyone and not over the search results, so the numbers stay the same
          // while somebody types.
          const count = everyone.filter((member) => isOfKind(member, value)).length
          return (
            <button
              key={value}
              type="button"
              aria-pressed={kind === value}
              disabled={value !== 'all' && count === 0}
              className="quillon-chip"
              onClick={() => {
                setKind(value)
                setActive(0)
              }}
            >
              {t(label)} <span className="text-faint tabular-nums">{count}</span>
            </button>
          )
        })}
      </div>
      <div
        id={listId}
        role="listbox"
        aria-multiselectable={!look.label}
        aria-label={label}
        tabIndex={-1}
        className={`overflow-y-auto overscroll-contain ${compact ? 'max-h-64' : listed.length ? 'max-h-72 min-h-32' : ''}`}
        onScroll={({ currentTarget: { scrollTop, scrollHeight, clientHeight } }) => {
          // Draws another page when less than two heights of the list remain below the visible
          // part. With a height of 288, a content of 1000 scrolled by 200 leaves 800, which is
          // under 864.
          if (scrollHeight - scrollTop < 3 * clientHeight) setDrawn(drawn + PAGE)
        }}
      >
        {listed.slice(0, Math.max(drawn, active + PAGE)).map((member, index) => (
          <AssigneeOption
            key={member.userId}
            id={`${listId}-${member.userId}`}
            member={member}
            place={[index + 1, listed.length]}
            selected={selectedUserIds.includes(member.userId)}
            active={index === active}
            full={full}
            compact={compact}
            onPoint={() => setActive(index)}
            onToggle={() => onToggle(member.userId)}
          />
        ))}
      </div>
      {listed.length === 0 && (
        <p role="status" className="px-2 pb-2 text-center text-xs text-muted">
          {t(members.length ? 'card.assigneeNoMatch' : 'card.assigneeEmpty')} {look.missingHint}
        </p>
      )}
      {full && <p className="px-2 pb-1 text-2xs text-muted">{t('card.assigneeLimit', { count: MAX_ASSIGNEES })}</p>}
    </div>
  )
}
