/*
 * Shows who else is present as a row of overlapping avatars, and a warning badge while presence
 * has trouble. The entries are first brought down to one for a person, then the signed-in user is
 * taken out. Neither part hides the other, so avatars can stand beside the warning.
 */
import { WifiOff } from 'lucide-react'
import { useAuth } from '../../../contexts/auth.tsx'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { OverflowCount } from '../../../ui/OverflowCount.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { CockpitRoom } from '../data/room.ts'

/**
 * Six people give four avatars and a count of 2. With three people OverflowCount gets -1, so it
 * has to cope with zero and less.
 */
const MOST = 4

/** Who else looks at the cockpit, each once however many windows they have open. */
export function PresenceAvatars({ presence, hasTrouble }: Pick<CockpitRoom, 'presence' | 'hasTrouble'>) {
  const t = useText()
  const { user } = useAuth()
  // For a repeated userId a Map keeps the first place and the last value: entries a, b, a give a,
  // b, with the name from the later a.
  const people = [...new Map(presence.map((person) => [person.userId, person])).values()].filter(
    ({ userId }) => userId !== user?.id,
  )
  if (!hasTrouble && people.length === 0) return null
  return (
    <>
      {hasTrouble && (
        <Tooltip text={t('cockpit.presence.unavailableHelp')} position="bottom">
          <span role="status">
            <Badge variant="warning">
              <WifiOff size={12} aria-hidden />
              {t('cockpit.presence.unavailable')}
            </Badge>
          </span>
        </Tooltip>
      )}
      {people.length > 0 && (
        <ul aria-label={t('cockpit.presence.whoIsHere')} className="flex items-center">
          {people.slice(0, MOST).map(({ userId, name }) => (
            <li key={userId} className="-ml-1.5 first:ml-0">
              <Tooltip text={name} position="bottom">
                <span role="img" aria-label={name} className="block rounded-full ring-2 ring-floor">
                  <UserAvatar name={name} seed={userId} />
                </span>
              </Tooltip>
            </li>
          ))}
          <OverflowCount count={people.length - MOST} />
        </ul>
      )}
    </>
  )
}
