import { useAuth } from '../../contexts/auth.tsx'
import { avatarInitials } from '../../ui/people/avatar.ts'

/** The person's initials as a picture: the button around it has a name of its own. */
export function Initials() {
  const { user } = useAuth()
  return (
    <span data-initials={avatarInitials(user?.name, user?.email)} className="before:content-[attr(data-initials)]" />
  )
}
