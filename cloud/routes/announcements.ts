/*
 * Hands each account the next announcement it has not dismissed, one at a time. A dismissal is a
 * row whose id joins user and announcement, so its mere presence hides that announcement from that
 * user alone.
 */
import type { Announcement } from '../../renderer/api/announcements.ts'
import type { Call, Routes } from '../server/api.ts'
import { announcements } from '../people/announcements.ts'

const routes: Routes = (api, cloud) => {
  const dismissals = () => cloud.table<{ id: string }>('announcementDismissals')
  const keyOf = ({ user }: Call, id: string) => `${user.id}:${id}`

  api.account.get('/communications/announcements/next', (call): { announcement: Announcement | null } => {
    // No audience means everybody, while an empty list means nobody. The first match in table
    // order wins.
    const next = announcements(cloud).find(
      ({ id, audience }) => (!audience || audience.includes(call.user.id)) && !dismissals().get(keyOf(call, id)),
    )
    if (!next) return { announcement: null }
    // Audience and translation are taken out, so a reader never receives the ids of the others
    // addressed.
    const { audience: _, inFrench, ...announcement } = next
    return { announcement: call.user.language === 'fr' && inFrench ? { id: next.id, ...inFrench } : announcement }
  })
  api.account.post('/communications/announcements/:id/dismiss', (call) => {
    const id = keyOf(call, call.params['id']!)
    // Dismissing twice leaves the one row in place.
    if (!dismissals().get(id)) dismissals().add({ id })
  })
}
export default routes
