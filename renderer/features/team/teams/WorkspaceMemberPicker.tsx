/*
 * A button in the manner of a select, showing the chosen member and opening a list to pick
 * another. The button's component holds the open state; the list is mounted only while open, drawn
 * into document.body and tied to the button through a shared ref. The choice belongs to the
 * caller: a pick goes out through onChange, and the new name shows once it comes back as value.
 */
import { ChevronDown } from 'lucide-react'
import { useRef, useState, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useAnchored, useDropdownClass, useOutsidePress } from '../../../ui/behaviour/anchored.ts'
import { useEscapeToClose } from '../../../ui/behaviour/escape.ts'
import { keepEventsInside, LAYERS, PORTAL } from '../../../ui/behaviour/layers.ts'
import { AssigneeDropdown } from '../../../ui/people/AssigneeDropdown.tsx'
import { displayName, type Assignable } from '../../../ui/people/assignees.ts'
import { placePicker } from '../../../ui/people/placement.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'

interface Props {
  members: Assignable[]
  /** Null while nobody is chosen. */
  value: string | null
  onChange(userId: string): void
  placeholder: string
}

interface ListProps extends Props {
  trigger: RefObject<HTMLButtonElement | null>
  onClose(): void
}

function PickerList({ members, value, onChange, placeholder, trigger, onClose }: ListProps) {
  const list = useRef<HTMLDivElement>(null)
  const className = useDropdownClass()
  useAnchored(list, trigger, placePicker)
  // The trigger counts as inside. Otherwise a press on it would close the list, and the click that
  // follows would open it again.
  useOutsidePress([list, trigger], onClose)
  // Used for a pick and for Escape: the focus returns to the trigger, as the element that had it
  // goes away with the list. A press outside calls onClose alone and so doesn't pull the focus
  // back from what was pressed.
  const leave = () => {
    onClose()
    trigger.current?.focus()
  }
  useEscapeToClose(true, leave)
  // In the body, no scrolling or clipping parent of the button can cut the list off.
  return createPortal(
    <div
      ref={list}
      {...PORTAL}
      role="dialog"
      aria-label={placeholder}
      className={`fixed flex max-h-[min(55dvh,440px)] flex-col p-1 ${LAYERS.dropdown} ${className}`}
      {...keepEventsInside}
    >
      <AssigneeDropdown
        members={members}
        selectedUserIds={value ? [value] : []}
        label={placeholder}
        showHeader={false}
        autoFocusSearch
        onToggle={(userId) => {
          // Picking the person already chosen reports the same id again; it doesn't clear the
          // choice.
          onChange(userId)
          leave()
        }}
      />
    </div>,
    document.body,
  )
}

/** One of many people and agents. */
export function WorkspaceMemberPicker(props: Props) {
  const { members, value, placeholder } = props
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // An id that isn't among the members gives undefined, and the button then shows the placeholder
  // just as it does for null.
  const chosen = members.find(({ userId }) => userId === value)
  return (
    <>
      <button
        ref={trigger}
        type="button"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        aria-label={chosen ? `${placeholder}: ${displayName(chosen)}` : placeholder}
        className="quillon-select-trigger quillon-input h-9 w-full"
        onClick={() => setOpen(!isOpen)}
      >
        {chosen && (
          <UserAvatar name={chosen.name} email={chosen.email} seed={chosen.userId} isAgent={chosen.isAgent} size="sm" />
        )}
        <span className={`min-w-0 flex-1 truncate text-left ${chosen ? '' : 'text-faint'}`}>
          {chosen ? displayName(chosen) : placeholder}
        </span>
        <ChevronDown
          size={14}
          aria-hidden
          className={`shrink-0 text-muted transition-transform ${isOpen ? 'rotate-180' : ''}`}
        />
      </button>
      {isOpen && <PickerList {...props} trigger={trigger} onClose={() => setOpen(false)} />}
    </>
  )
}
