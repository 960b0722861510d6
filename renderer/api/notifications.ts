import { call, callJson, callList, path, query } from './client.ts'

/** Something that happened to the signed-in person, in any of their workspaces. */
export interface UserNotification {
  id: string
  /** `comment_added`, `task_assigned`, `chat_mention` and so on. */
  type: string
  title?: string
  taskId?: string | null
  taskTitle?: string | null
  projectId?: string | null
  projectName?: string | null
  orgSlug?: string | null
  workspaceSlug?: string | null
  actorName?: string | null
  readAt?: string | null
  createdAt: string
  meta?: Record<string, unknown> | null
}

/** Newest first; the cursor is the id of the last one known. A limit of 0 is sent too. */
export const listNotifications = ({
  limit,
  unreadOnly,
  cursor,
}: { limit?: number; unreadOnly?: boolean; cursor?: string } = {}) =>
  callList<UserNotification>(
    'GET',
    path`/notifications` + query({ limit: limit?.toString(), unreadOnly, cursor }),
    'api.notifications.fetchError',
  )

export async function getUnreadNotificationCount(): Promise<number> {
  const { count } = await callJson<{ count?: unknown }>(
    'GET',
    path`/notifications/count`,
    'api.notifications.fetchError',
  )
  return typeof count === 'number' ? count : 0
}

export const markNotificationRead = (id: string) =>
  call('PATCH', path`/notifications/${id}/read`, 'api.notifications.markReadError')

export const markNotificationUnread = (id: string) =>
  call('PATCH', path`/notifications/${id}/unread`, 'api.notifications.markUnreadError')

export const markNotificationsRead = (ids: string[]) =>
  call('PATCH', path`/notifications/read`, 'api.notifications.markReadError', { json: { ids } })

export const markAllNotificationsRead = () =>
  call('PATCH', path`/notifications/read-all`, 'api.notifications.markAllReadError')
