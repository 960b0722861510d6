/*
 * Lays out one member as a list item, with avatar, name, badges and optional actions, so it
 * belongs inside a list element.
 */
import type { ReactNode } from 'react'
import { displayEmail } from '../../../ui/format/display-email.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'

interface Props {
  person: { userId: string; name: string; email: string; isAgent?: boolean }
  badges: ReactNode
  /** What can be done about their membership. */
  children?: ReactNode
}

/** One member in a list of them. */
export function PersonRow({ person: { userId, name, email, isAgent = false }, badges, children }: Props) {
  // Where this comes out empty, the second line is left out. The name line doesn't use it: a
  // person without a name is shown by the `email` as given.
  const address = displayEmail(email)
  return (
    <li className="flex min-h-13 flex-wrap items-center gap-x-3 gap-y-2 py-2 pr-2.5 pl-3.5">
      <UserAvatar name={name} email={email} seed={userId} isAgent={isAgent} size="lg" />
      <div className="min-w-[min(100%,12rem)] flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span className="font-medium wrap-anywhere">{name || email}</span>
          {badges}
        </p>
        {address && <p className="truncate text-xs leading-4.5 text-muted select-text">{address}</p>}
      </div>
      {children && <div className="flex items-center gap-1">{children}</div>}
    </li>
  )
}
