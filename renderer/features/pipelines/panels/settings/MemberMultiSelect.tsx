/*
 * Lets someone choose several workspace members: the chosen ones appear as removable chips above a
 * list that opens on demand. The selection belongs to the caller, which passes ids in and gets
 * single ids back through `toggle`; whether the list is open is the one piece of state here. Chips
 * and rows use the same callback. `MemberRows` is exported and can stand without the chips and the
 * button.
 */
import { Check, ChevronDown, X } from 'lucide-react'
import { useId, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { displayEmail } from '../../../../ui/format/display-email.ts'
import { PeopleRows } from '../../../../ui/people/PeopleRows.tsx'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import type { PanelMember } from '../host.ts'

interface Props {
  /**
   * May contain ids that no longer belong to any member.
   */
  selected: readonly string[]
  members: readonly PanelMember[]
  /**
   * Serves for adding and for taking out; the caller works out which. With `withToggled`, `a, b`
   * and the id `b` give `a`, while the id `c` gives `a, b, c`. A new array is returned, so the
   * caller's list is not changed.
   */
  toggle(id: string): void
  label: string
  addLabel: string
  noMembersLabel: string
}

/** Takes a person out of a list, or puts them at its end. */
export const withToggled = (ids: readonly string[] = [], id: string) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]

interface RowProps {
  member: PanelMember
  isSelected: boolean
  /** Below the name. */
  detail: string
  onToggle(): void
}

/**
 * A button in the role of a checkbox: `aria-checked` carries the state, which is why the drawn box
 * is hidden from screen readers. A member without a name is listed by e-mail.
 */
const MemberRow = ({ member: { id, name, email, role }, isSelected, detail, onToggle }: RowProps) => (
  <button
    type="button"
    role="checkbox"
    aria-checked={isSelected}
    className="flex w-full items-center gap-2.5 rounded-md px-2 py-1.5 text-left transition hover:bg-hover"
    onClick={onToggle}
  >
    <span
      aria-hidden
      className={`grid size-4 shrink-0 place-items-center rounded-xs border ${isSelected ? 'border-accent-fill bg-accent-fill text-white' : 'border-line-strong'}`}
    >
      {isSelected && <Check size={10} strokeWidth={4} />}
    </span>
    <UserAvatar name={name} email={email} seed={id} />
    <span className="min-w-0 flex-1">
      <span className="block truncate">{name || email}</span>
      {detail && <span className="block truncate text-2xs leading-4 text-muted">{detail}</span>}
    </span>
    {role && <span className="shrink-0 rounded-xs bg-press px-1.5 text-2xs leading-4 text-ink">{role}</span>}
  </button>
)

interface RowsProps extends Pick<Props, 'selected' | 'members' | 'toggle'> {
  /**
   * The caller decides what stands below the name; an empty string leaves the line out.
   */
  detailOf(member: PanelMember): string
}

/**
 * Each member is copied with its `id` repeated as `userId` for `PeopleRows`, and the copy keeps
 * the fields `MemberRow` reads.
 */
export const MemberRows = ({ selected, members, toggle, detailOf }: RowsProps) => (
  <PeopleRows
    people={members.map((member) => ({ ...member, userId: member.id }))}
    rowHeight={44}
    className="max-h-50 overflow-y-auto"
  >
    {(member) => (
      <li>
        <MemberRow
          member={member}
          isSelected={selected.includes(member.id)}
          detail={detailOf(member)}
          onToggle={() => toggle(member.id)}
        />
      </li>
    )}
  </PeopleRows>
)

/** Some of the workspace's members. The list stays open while several are chosen. */
export function MemberMultiSelect({ selected, members, toggle, label, addLabel, noMembersLabel }: Props) {
  const t = useText()
  const listId = useId()
  const [isOpen, setOpen] = useState(false)
  // The cloud refuses whoever has left the workspace: they stay in sight, to be taken out. At first nobody is known.
  const gone = members.length ? selected.filter((id) => !members.some((member) => member.id === id)) : []
  // Known members come first, in the order of `members` and not of the selection, and those who
  // are gone follow. With members `a, b, c` and the selection `c, x, a`, the chips are `a`, `c`
  // and then `x` under the text for an unknown member. While `members` is empty both parts are
  // empty, so no chips appear even if ids are selected.
  const chosen = [
    ...members.filter(({ id }) => selected.includes(id)),
    ...gone.map((id) => ({ id, name: t('pipelines.actions.unknownMember'), email: '' })),
  ]
  // Comes after the other hooks, so the early return does not change their order between renders.
  // Readers get the names in one line, including those who are gone.
  if (!useCanEdit()) return <Reading label={label}>{chosen.map(({ name }) => name).join(', ')}</Reading>
  // `aria-controls` is set just while the list is open, as its element does not exist otherwise.
  // The cross on a chip calls `toggle` with an id that is selected, which takes it out. If there
  // are no members, the opened box shows `noMembersLabel`.
  return (
    <div role="group" aria-label={label} className="grid gap-1.5">
      <p className="text-xs leading-4 font-semibold text-muted">{label}</p>
      {chosen.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {chosen.map(({ id, name, email }) => (
            <span key={id} className="quillon-entry-chip gap-1.5! pl-1.5!">
              <UserAvatar name={name} email={email} seed={id} size="xs" />
              <span className="truncate">{name}</span>
              <button type="button" aria-label={t('fields.removeEntry', { name })} onClick={() => toggle(id)}>
                <X size={12} aria-hidden />
              </button>
            </span>
          ))}
        </div>
      )}
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={isOpen ? listId : undefined}
        className="quillon-select-trigger quillon-input"
        onClick={() => setOpen(!isOpen)}
      >
        <span className="min-w-0 flex-1 truncate text-left text-muted">{addLabel}</span>
        <ChevronDown
          size={14}
          aria-hidden
          className={`shrink-0 text-muted transition-transform ${isOpen ? 'rotate-180' : ''}`}
        />
      </button>
      {isOpen && (
        <div id={listId} className="rounded-lg border border-line p-1">
          {members.length > 0 ? (
            <MemberRows
              selected={selected}
              members={members}
              toggle={toggle}
              detailOf={({ jobTitle, email }) => jobTitle || displayEmail(email)}
            />
          ) : (
            <p className="px-2 py-1.5 text-muted italic">{noMembersLabel}</p>
          )}
        </div>
      )}
    </div>
  )
}
