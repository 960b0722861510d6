/*
 * Draws one member as an option of the assignee list and reports pointing and clicking to it,
 * without any state of its own. The focus is meant to stay in the search field, so the row is out
 * of the tab order and cancels the default of a mouse press, which would move the focus here.
 */
import { Check } from 'lucide-react'
import { useText } from '../../core/i18n.ts'
import { displayEmail } from '../format/display-email.ts'
import { displayName, type Assignable } from './assignees.ts'
import { UserAvatar } from './UserAvatar.tsx'

interface Props {
  /**
   * Must be the list's id, a hyphen and the user id, because ListSearch builds the same string to
   * announce the row and scroll to it.
   */
  id: string
  member: Assignable
  /** Its number, and of how many. */
  place: [number, number]
  selected: boolean
  /**
   * The row on which the keys act, which is independent of being selected.
   */
  active: boolean
  /** Nobody can be added, only removed. */
  full: boolean
  compact: boolean
  onPoint(): void
  onToggle(): void
}

export function AssigneeOption({ id, member, place, selected, active, full, compact, onPoint, onToggle }: Props) {
  const t = useText()
  const { userId, name, email, isAgent } = member
  // An empty address leaves out the second line, for which compact rows have no height.
  const address = compact ? '' : displayEmail(email)
  return (
    <button
      type="button"
      id={id}
      role="option"
      aria-selected={selected}
      aria-posinset={place[0]}
      aria-setsize={place[1]}
      aria-current={active || undefined}
      disabled={full && !selected}
      tabIndex={-1}
      className={`quillon-option quillon-assignee disabled:opacity-40 ${compact ? 'h-8' : 'min-h-9'} ${active ? 'bg-press' : ''}`}
      onMouseDown={(event) => event.preventDefault()}
      onPointerMove={() => {
        // Movement within the highlighted row reports nothing, which spares the list a state
        // update for each event.
        if (!active) onPoint()
      }}
      onClick={onToggle}
    >
      <UserAvatar name={name} email={email} seed={userId} isAgent={isAgent} size={compact ? 'sm' : 'md'} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          <span className="truncate">{displayName(member)}</span>
          {isAgent && (
            <span className="shrink-0 rounded-xs bg-ai/15 px-1 text-3xs leading-4 font-medium text-ai-text">
              {t('card.agentBadge')}
            </span>
          )}
        </span>
        {address && <span className="block truncate text-2xs leading-4 text-muted">{address}</span>}
      </span>
      {selected && <Check size={14} aria-hidden className="shrink-0 text-accent-text" />}
    </button>
  )
}
