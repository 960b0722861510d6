import { Check, Plus } from 'lucide-react'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { displayName, type Assignable } from '../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'

interface Props {
  people: readonly Assignable[]
  /** Given, one of them is chosen; otherwise each press adds somebody. */
  chosenId?: string | null
  onPress(userId: string): void
}

/** A few people need no list to choose from. */
export const PersonButtons = ({ people, chosenId, onPress }: Props) => (
  <div className="grid gap-1.5">
    {people.map((person) => {
      const isChosen = person.userId === chosenId
      const address = displayEmail(person.email)
      return (
        <button
          key={person.userId}
          type="button"
          {...(chosenId !== undefined && { 'aria-pressed': isChosen })}
          onClick={() => onPress(person.userId)}
          className="flex min-h-11 items-center gap-3 rounded-lg border border-line px-3 py-1.5 text-left transition hover:border-line-strong hover:bg-hover aria-pressed:border-accent aria-pressed:bg-accent/8"
        >
          <UserAvatar name={person.name} email={person.email} seed={person.userId} isAgent={person.isAgent} size="lg" />
          <span className="min-w-0 flex-1">
            <span className="block truncate font-medium">{displayName(person)}</span>
            {address && <span className="block truncate text-xs leading-4 text-muted">{address}</span>}
          </span>
          {chosenId === undefined ? (
            <Plus size={14} aria-hidden className="shrink-0 text-muted" />
          ) : (
            isChosen && <Check size={14} aria-hidden className="shrink-0 text-accent-text" />
          )}
        </button>
      )
    })}
  </div>
)

/** More than this are chosen from a list. */
export const FEW = 4
