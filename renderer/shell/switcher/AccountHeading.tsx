/*
 * Shows the user's name with the email below it, or the email alone when the name is empty.
 */
import { useAuth } from '../../contexts/auth.tsx'

/** Whose menu it is. */
export function AccountHeading() {
  const { user } = useAuth()
  return (
    <div role="presentation" className="min-w-0 px-2.5 py-1.5">
      <p className="truncate font-semibold">{user?.name || user?.email}</p>
      {user?.name && <p className="truncate text-xs text-muted">{user.email}</p>}
    </div>
  )
}
