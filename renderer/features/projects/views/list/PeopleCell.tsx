/*
 * Sums up assignees as the first one and the number of the rest, once as elements and once as
 * text. Three people end in +2 in both, and an empty list gives a dash.
 */
import { displayName, type Assignable } from '../../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'

/**
 * Seeded with the user id, so the seed stays the same when name or email changes.
 */
export const avatarOf = ({ userId, name, email, isAgent }: Assignable) => (
  <UserAvatar name={name} email={email} seed={userId} isAgent={isAgent} size="sm" />
)

/** As `People` shows them. */
export const peopleInWords = ([first, ...others]: readonly Assignable[]) =>
  first ? `${displayName(first)}${others.length ? ` +${others.length}` : ''}` : '—'

/** The first assignee, and how many more there are. */
export function People({ people }: { people: readonly Assignable[] }) {
  const [first] = people
  if (!first) return <span className="text-faint">—</span>
  return (
    <>
      {avatarOf(first)}
      <span className="truncate">{displayName(first)}</span>
      {people.length > 1 && <span className="shrink-0 text-2xs text-muted">+{people.length - 1}</span>}
    </>
  )
}
