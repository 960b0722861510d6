/*
 * Lists, counts and marks the notifications of the signed-in person, and puts each of their
 * sockets into a room of their own. Lists and bulk changes start from `ownOf`, single changes from
 * `oneOf`, so nobody reaches another person's rows. Marks are set on the rows in place.
 */
import { Refusal, type Call, type Routes } from '../server/api.ts'
import { newestBy, now, numberIn, rowsAfter } from '../server/input.ts'
import { notifications, type NotificationRow } from '../people/notifications.ts'

const ownOf = ({ cloud, user }: Call) =>
  notifications(cloud)
    .filter(({ userId }) => userId === user.id)
    .toSorted(newestBy('createdAt'))

function oneOf(call: Call): NotificationRow {
  const row = notifications(call.cloud).get(call.params['id'] ?? '')
  // Covers a missing row as well: its `userId` is then undefined, so both cases give the same 404.
  if (row?.userId !== call.user.id) throw new Refusal(404, 'NOTIFICATION_NOT_FOUND', 'There is no such notification.')
  return row
}

const routes: Routes = (api, cloud) => {
  // Whatever concerns a person reaches all of their windows: no window has to ask for it.
  for (const namespace of ['scope', 'chat'] as const)
    cloud.realtime.onConnection(namespace, (socket, userId) => void socket.join(`user:${userId}`))

  api.account.get('/notifications', (call) => {
    const { limit, unreadOnly, cursor } = call.query
    // Filtered before the page is cut, so read ones take up no room in a page of unread ones.
    const own = ownOf(call).filter(({ readAt }) => unreadOnly !== 'true' || !readAt)
    const { page } = rowsAfter(own, cursor, numberIn(limit, 30))
    return page.map(({ userId: _, ...notification }) => notification)
  })
  api.account.get('/notifications/count', (call) => ({ count: ownOf(call).filter(({ readAt }) => !readAt).length }))

  api.account.patch('/notifications/read-all', (call) => {
    // `??=` keeps the time of the first reading when a notification is marked again.
    for (const row of ownOf(call)) row.readAt ??= now()
  })
  api.account.patch('/notifications/read', (call) => {
    const { ids } = call.body
    if (!Array.isArray(ids)) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'ids is required.')
    // Runs over the person's own rows, so ids of others or unknown ones are passed over without an
    // error.
    for (const row of ownOf(call)) if (ids.includes(row.id)) row.readAt ??= now()
  })
  api.account.patch('/notifications/:id/read', (call) => {
    oneOf(call).readAt ??= now()
  })
  api.account.patch('/notifications/:id/unread', (call) => {
    oneOf(call).readAt = null
  })
}
export default routes
