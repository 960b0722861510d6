import { UserPlus } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'
import { listAdminUsers } from '../../../api/admin.ts'
import { useText } from '../../../core/i18n.ts'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { formatRelativeDay } from '../kit/format.ts'
import type { AdminPeriod } from '../kit/periods.ts'

const SHOWN = 5

/** The people who came last. They are read again together with the figures of another period. */
export function RecentSignUps({ period }: { period: AdminPeriod }) {
  const t = useText()
  const now = useNow('minute')
  const load = useAdminLoad(
    ['recent-users'],
    (signal) => listAdminUsers(1, SHOWN, undefined, undefined, { signal }),
    'admin.dashboard.recentUsersLoadError',
  )
  const loadedFor = useRef(period)
  const reload = useEffectEvent(() => void load.reload())
  useEffect(() => {
    if (loadedFor.current === period) return
    loadedFor.current = period
    reload()
  }, [period])
  const users = load.data?.data ?? []
  return (
    <>
      <AdminRetryBanner load={load} part={t('admin.dashboard.recentSignups')} />
      {users.length > 0 && (
        <section className="grid gap-2">
          <SectionHeading
            level={3}
            icon={<UserPlus aria-hidden className="text-emerald" />}
            title={t('admin.dashboard.recentSignups')}
          />
          <Surface className="px-4 py-1">
            <ul ref={fadeIn} className="divide-y divide-line">
              {users.map(({ id, name, email, createdAt }) => (
                <li key={id} className="flex min-h-13 items-center gap-3 leading-4.5">
                  <UserAvatar name={name} email={email} seed={id} size="lg" radius="xl" />
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{name || email}</span>
                    <span className="block truncate text-xs text-muted">{email}</span>
                  </span>
                  <span className="shrink-0 text-xs text-muted">{formatRelativeDay(createdAt, now)}</span>
                </li>
              ))}
            </ul>
          </Surface>
        </section>
      )}
    </>
  )
}
