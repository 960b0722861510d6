/*
 * Stores notifications for each person and announces them over the realtime channel. Data flows
 * one way: notify lets addNotification write the row, then emits to that user's scope with nothing
 * but the new id.
 */
import type { UserNotification } from '../../renderer/api/notifications.ts'
import type { Cloud } from '../server/cloud.ts'
import { organizations, workspaces } from '../server/directory.ts'
import { now } from '../server/input.ts'

export interface NotificationRow extends UserNotification {
  userId: string
}

export const notifications = (cloud: Cloud) => cloud.table<NotificationRow>('notifications')

type News = Pick<UserNotification, 'type'> & Partial<UserNotification> & { workspaceId?: string }

export function addNotification(cloud: Cloud, userId: string, { workspaceId, ...news }: News): NotificationRow {
  const workspace = workspaces(cloud).get(workspaceId ?? '')
  // The news is spread over the defaults, so it may bring its own slugs or date, but userId comes
  // last and cannot be replaced.
  return notifications(cloud).add({
    readAt: null,
    createdAt: now(),
    orgSlug: organizations(cloud).get(workspace?.organizationId ?? '')?.slug ?? null,
    workspaceSlug: workspace?.slug ?? null,
    ...news,
    userId,
  })
}

/** Keeps a notification for somebody and tells their windows at once. */
export function notify(cloud: Cloud, userId: string, news: News) {
  const { id } = addNotification(cloud, userId, news)
  cloud.realtime.emit('scope', `user:${userId}`, 'notification:created', { activityId: id })
}
