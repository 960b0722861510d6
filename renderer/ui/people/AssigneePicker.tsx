/*
 * A form field that shows the chosen assignees and opens a popover to add, remove and reorder
 * them. AssigneePicker holds an optimistic copy of the selection and hands it down with `change`.
 * Every edit in the popover, from a row, the clear button or the list, is a function from the old
 * ids to the new ones passed to `change`, and the result goes to the caller's `onChange`. The
 * order of the ids matters: the first one is named on the button.
 */
import { ArrowDown, ArrowUp, ChevronDown, UserRound, X } from 'lucide-react'
import { useId, useRef, useState, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { textFor, useText } from '../../core/i18n.ts'
import { useAnchored, useDropdownClass, useOutsidePress } from '../behaviour/anchored.ts'
import { displayEmail } from '../format/display-email.ts'
import { useEscapeToClose } from '../behaviour/escape.ts'
import { IconButton } from '../IconButton.tsx'
import { LAYERS, PORTAL } from '../behaviour/layers.ts'
import { useTabOut } from '../behaviour/tab-out.ts'
import { useSerializedOptimisticValue } from '../behaviour/useSerializedOptimisticValue.ts'
import { AssigneeDropdown } from './AssigneeDropdown.tsx'
import { displayName, shortenEmailForDisplay, toggleAssignee, uniqueMembers, type Assignable } from './assignees.ts'
import { placePicker } from './placement.ts'
import { UserAvatar } from './UserAvatar.tsx'

/**
 * Takes a function and not a finished list, so an edit is worked out from the ids it is handed and
 * not from those that were last drawn.
 */
type Change = (change: (ids: string[]) => string[]) => void

/**
 * `with` copies, so the second read of `ids` still sees the old order. For [a, b, c], at 1 and by
 * -1, the steps are [a, a, c] and [b, a, c]. Both places must exist, since `with` throws outside
 * the array; the row disables its arrows at either end for that reason.
 */
const swap = (ids: string[], at: number, by: number) => ids.with(at, ids[at + by]!).with(at + by, ids[at]!)

/**
 * Moves go by the position `at`, which counts all selected ids, while removal goes by the user id.
 */
function SelectedRow({ member, at, last, change }: { member: Assignable; at: number; last: number; change: Change }) {
  const t = useText()
  const { userId, name, email, isAgent } = member
  // The address is drawn shortened, and that text is hidden from screen readers, which get the
  // full one instead.
  const address = displayEmail(email)
  return (
    <li className="flex min-h-9 items-center gap-2 px-3">
      <UserAvatar name={name} email={email} seed={userId} isAgent={isAgent} />
      <span className="min-w-0 flex-1">
        <span className="block truncate">{displayName(member)}</span>
        {address && (
          <span className="block truncate text-2xs leading-4 text-muted">
            <span aria-hidden>{shortenEmailForDisplay(address)}</span>
            <span className="sr-only">{address}</span>
          </span>
        )}
      </span>
      <span className="flex shrink-0">
        <IconButton
          size="sm"
          icon={<ArrowUp />}
          label={t('card.assigneeMoveUp')}
          disabled={at === 0}
          onClick={() => change((ids) => swap(ids, at, -1))}
        />
        <IconButton
          size="sm"
          icon={<ArrowDown />}
          label={t('card.assigneeMoveDown')}
          disabled={at === last}
          onClick={() => change((ids) => swap(ids, at, 1))}
        />
        <IconButton
          size="sm"
          icon={<X />}
          label={t('card.assigneeRemove')}
          onClick={() => change((ids) => ids.filter((id) => id !== userId))}
        />
      </span>
    </li>
  )
}

interface PopoverProps {
  trigger: RefObject<HTMLElement | null>
  members: Assignable[]
  selected: string[]
  change: Change
  missingHint: string | undefined
  onClose(): void
}

/**
 * Lives only while the picker is open, so each opening starts with an empty search and all kinds.
 */
function PickerPopover({ trigger, members, selected, change, missingHint, onClose }: PopoverProps) {
  const t = useText()
  const popover = useRef<HTMLDivElement>(null)
  const className = useDropdownClass()
  useAnchored(popover, trigger, placePicker)
  // The trigger counts as inside. Its own click toggles the popover, and would open it again if
  // the press had already closed it.
  useOutsidePress([popover, trigger], onClose)
  useTabOut(popover, trigger, onClose)
  // Escape reaches this only when the search is empty, because the list uses it up to clear the
  // words. The focus goes back to the trigger, as the field that had it disappears.
  useEscapeToClose(true, () => {
    onClose()
    trigger.current?.focus()
  })
  // Finds the member of a selected id without searching the list for every row.
  const known = new Map(members.map((member) => [member.userId, member]))
  return createPortal(
    <div
      ref={popover}
      {...PORTAL}
      role="dialog"
      aria-label={t('card.assigneeSelection')}
      className={`fixed flex max-h-[min(55dvh,440px)] flex-col overflow-y-auto p-1 ${LAYERS.dropdown} ${className}`}
    >
      <div className="flex h-7 shrink-0 items-center gap-1 px-3 text-xs font-semibold">
        {t('card.assigneeSelection')}
        {selected.length > 0 && (
          <>
            <span className="text-muted tabular-nums">({selected.length})</span>
            <button
              type="button"
              className="ml-auto rounded-xs font-medium text-accent-text"
              onClick={() => change(() => [])}
            >
              {t('common.clear')}
            </button>
          </>
        )}
      </div>
      {selected.length === 0 ? (
        <p className="px-3 pb-2 text-xs text-muted">{t('card.noAssigneeHint')}</p>
      ) : (
        <ul className="max-h-36 shrink-0 overflow-y-auto">
          {selected.map((id, at) => {
            // An id without a member draws no row but stays in the selection and keeps its place
            // there.
            const member = known.get(id)
            return member && <SelectedRow key={id} member={member} at={at} last={selected.length - 1} change={change} />
          })}
        </ul>
      )}
      <hr className="quillon-menu-line" />
      <AssigneeDropdown
        members={members}
        selectedUserIds={selected}
        onToggle={(id) => change((ids) => toggleAssignee(ids, id))}
        autoFocusSearch
        showHeader={false}
        missingHint={missingHint}
      />
    </div>,
    document.body,
  )
}

interface Props {
  /**
   * Expected to contain everybody who can be shown: a selected id that is missing here appears
   * neither on the button nor as a row.
   */
  members: Assignable[]
  selectedUserIds: string[]
  /** Gets the whole new selection. When it fails, the selection goes back; its caller says why. */
  onChange(userIds: string[]): unknown
  wrapClass?: string
  /**
   * The key of the label's text, with `labelFallback` handed along for it.
   */
  labelKey?: string
  labelFallback?: string
  /**
   * When false, the label is only hidden from sight. It has to stay in the document because the
   * button takes its accessible name from it.
   */
  showLabel?: boolean
  /**
   * Compact uses smaller avatars and drops the line about people or agents.
   */
  size?: 'default' | 'compact'
  /** Where somebody can be who is not among the members. */
  missingHint?: string
}

export function AssigneePicker({ members, selectedUserIds, onChange, wrapClass = '', ...look }: Props) {
  const { labelKey = 'card.assignee', labelFallback = 'Assignee', showLabel = true, size = 'default' } = look
  const t = useText()
  const id = useId()
  const trigger = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  // Duplicates are removed once here, for the button and the popover alike.
  const everyone = uniqueMembers(members)
  // The hook learns the outcome from the returned boolean. `await` accepts an `onChange` with or
  // without a promise, and an error thrown either way ends in the catch.
  const [selected, change] = useSerializedOptimisticValue(selectedUserIds, async (ids) => {
    try {
      await onChange(ids)
      return true
    } catch {
      // The error goes no further from here, so a caller that wants to explain it must do so
      // inside `onChange`.
      return false
    }
  })

  // Follows the order of the selection and not that of the members; an unknown id becomes an empty
  // array, which flatMap drops. So [u2, x, u1] gives the members u2 and u1.
  const chosen = selected.flatMap((userId) => everyone.find((member) => member.userId === userId) ?? [])
  // Undefined when nobody is chosen, and then the button shows its placeholder. With four chosen
  // it shows three avatars and the first name followed by +3.
  const [first] = chosen
  const label = textFor(labelKey, labelFallback)
  // One agent among the chosen is enough for the wording about agents.
  const kinds = chosen.some(({ isAgent }) => isAgent) ? 'card.agentsAssigned' : 'card.peopleAssigned'
  return (
    <div className={`flex min-w-0 flex-col gap-1.5 ${wrapClass}`}>
      <label
        id={`${id}-label`}
        htmlFor={id}
        className={showLabel ? 'w-fit text-xs leading-4 font-semibold text-muted' : 'sr-only'}
      >
        {label}
      </label>
      <button
        ref={trigger}
        id={id}
        type="button"
        aria-labelledby={`${id}-label ${id}`}
        aria-haspopup="listbox"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
        className={`quillon-select-trigger quillon-input ${size === 'compact' ? 'quillon-input-compact' : 'quillon-input-two-lines'}`}
      >
        {first ? (
          <>
            <span className="flex shrink-0 -space-x-1.5">
              {chosen.slice(0, 3).map(({ userId, name, email, isAgent }) => (
                <UserAvatar
                  key={userId}
                  name={name}
                  email={email}
                  seed={userId}
                  isAgent={isAgent}
                  size={size === 'compact' ? 'sm' : 'md'}
                  className="rounded-full ring-2 ring-floor"
                />
              ))}
            </span>
            <span className="min-w-0 flex-1 text-left">
              <span className="block truncate">
                {displayName(first)}
                {chosen.length > 1 && ` +${chosen.length - 1}`}
              </span>
              {size === 'default' && <span className="block truncate text-2xs leading-3.5 text-muted">{t(kinds)}</span>}
            </span>
          </>
        ) : (
          <>
            <UserRound size={14} aria-hidden className="shrink-0 text-muted" />
            <span className="min-w-0 flex-1 truncate text-left text-faint">{t('common.noneMasculine')}</span>
          </>
        )}
        <ChevronDown
          size={14}
          aria-hidden
          className={`shrink-0 text-muted transition-transform ${open ? 'rotate-180' : ''}`}
        />
      </button>
      {open && (
        <PickerPopover
          trigger={trigger}
          members={everyone}
          selected={selected}
          change={change}
          missingHint={look.missingHint}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  )
}
