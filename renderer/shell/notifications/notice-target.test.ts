/*
 * Checks, one table row at a time, which address a notice leads to while the reader is on the team
 * page of the default workspace. A row lays a few fields over a bare notice and names the exact
 * address, so encoding and the order of query parameters count too.
 */
import { expect, it } from 'vitest'
import type { UserNotification } from '../../api/notifications.ts'
import { notificationTarget } from './notice-target.ts'

/**
 * The search holds a foreign parameter and an open `appPanel`: the chat row for this workspace
 * shows that `a=b` survives and the panel goes.
 */
const here = {
  wsBase: '/o/acme/w/default',
  inWorkspace: true,
  pathname: '/o/acme/w/default/team',
  search: '?a=b&appPanel=notifications',
}
/**
 * Another workspace than the one in `here`, so rows that spread it must lead out of
 * `/o/acme/w/default`.
 */
const LABS = { orgSlug: 'acme', workspaceSlug: 'labs' }

it.each<[Partial<UserNotification>, string]>([
  [
    { type: 'mission_delivery', meta: { deliveryId: 'd/1' } },
    '/o/acme/w/default/delegation?tab=deliveries&delivery=d%2F1',
  ],
  [
    { type: 'task_attention_created', taskId: 'c', meta: { attentionId: 'a' } },
    '/o/acme/w/default/delegation?item=attention%3Aa',
  ],
  [{ type: 'task_assigned', ...LABS, meta: { requiresHumanAction: true } }, '/o/acme/w/labs/delegation'],
  [
    { type: 'other', projectId: 'p', meta: { orchestrationRunId: 'r' } },
    '/o/acme/w/default/projects/p?view=orchestration',
  ],
  [{ type: 'pipeline_notification', meta: { pipelineRunId: 'r' } }, '/o/acme/w/default/pipelines/r'],
  [{ type: 'chat_dm', meta: { conversationId: 'c' } }, '/o/acme/w/default/team?a=b&chat=c'],
  [{ type: 'chat_dm', ...LABS, meta: { conversationId: 'c' } }, '/o/acme/w/labs?chat=c'],
  [{ type: 'chat_dm', ...LABS }, '/o/acme/w/labs'],
  [{ type: 'comment_added', projectId: 'p', taskId: 'c' }, '/o/acme/w/default/projects/p?card=c'],
  [
    { type: 'task_attention_resolved', projectId: 'p', taskId: 'c', meta: { panel: 'attention', attentionId: 'a' } },
    '/o/acme/w/default/projects/p?card=c&panel=attention&attention=a',
  ],
  [{ type: 'member_added', ...LABS }, '/o/acme/w/labs'],
])('%j leads to %s', (notice, target) => {
  // The row is spread last, so that its `type` replaces the empty one.
  expect(notificationTarget({ id: 'n', type: '', createdAt: '', ...notice }, here)).toBe(target)
})
