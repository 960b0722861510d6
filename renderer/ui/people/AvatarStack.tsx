import { OverflowCount } from '../OverflowCount.tsx'
import type { Assignable } from './assignees.ts'
import { UserAvatar } from './UserAvatar.tsx'

/** The first few of some people, for a badge: what stands beside it names them. */
export const AvatarStack = ({ people, max = 3 }: { people: readonly Assignable[]; max?: number }) =>
  people.length > 0 && (
    <span aria-hidden className="flex items-center">
      {people.slice(0, max).map(({ userId, name, email, isAgent }) => (
        <UserAvatar
          key={userId}
          name={name}
          email={email}
          seed={userId}
          isAgent={isAgent}
          size="xs"
          className="-ml-1 ring-1 ring-overlay first:ml-0"
        />
      ))}
      <OverflowCount count={people.length - max} />
    </span>
  )
