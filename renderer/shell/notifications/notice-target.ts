/*
 * Turns a notice and the reader's current place into the address to open. It first settles the
 * workspace, the notice's own if it names one, and then takes the first rule that fits, from
 * deliveries and attentions through chats to cards and projects. As the first match wins, the
 * order of the rules is part of the result.
 */
import type { UserNotification } from '../../api/notifications.ts'
import { workspacePath } from '../../contexts/session/last-workspace.ts'
import { metaText } from './notice-texts.ts'

export interface Surroundings {
  /** Where the links of the current workspace start. */
  wsBase: string
  inWorkspace: boolean
  pathname: string
  search: string
}

/** A chat opens over the screen that is open, if that belongs to the same workspace. */
function chatTarget(base: string, conversationId: string, { wsBase, pathname, search }: Surroundings) {
  if (!conversationId) return base
  // The added slash keeps a path under `/o/acme/w/default2` from passing as a page of
  // `/o/acme/w/default`.
  const isHere = base === wsBase && (pathname === wsBase || pathname.startsWith(`${wsBase}/`))
  const query = new URLSearchParams(isHere ? search : '')
  query.delete('appPanel')
  query.set('chat', conversationId)
  return `${isHere ? pathname : base}?${query}`
}

/** Where a notice leads. */
export function notificationTarget(notice: UserNotification, here: Surroundings): string {
  const { type, orgSlug, workspaceSlug, projectId, taskId, meta } = notice
  const of = (name: string) => metaText(notice, name)
  // Empty when the notice names no workspace and the reader is in none. The rules that test `base`
  // are then passed over.
  const base =
    orgSlug && workspaceSlug ? workspacePath({ orgSlug, wsSlug: workspaceSlug }) : here.inWorkspace ? here.wsBase : ''
  const project = `${base}/projects/${encodeURIComponent(projectId ?? '')}`

  if (base && type === 'mission_delivery' && of('deliveryId'))
    return `${base}/delegation?tab=deliveries&delivery=${encodeURIComponent(of('deliveryId'))}`
  if (base && type === 'pell_initiative' && of('conversationId'))
    return `${base}?chat=${encodeURIComponent(of('conversationId'))}`
  if (base && type === 'task_attention_created' && of('attentionId'))
    return `${base}/delegation?item=${encodeURIComponent(`attention:${of('attentionId')}`)}`
  // Has to stand before the card rule: a task that needs a person opens the delegation page, even
  // if the notice names its card.
  if (base && meta?.['requiresHumanAction'] === true) return `${base}/delegation`
  if (of('orchestrationRunId') && projectId) return `${project}?view=orchestration`
  if (base && type === 'pipeline_notification' && of('pipelineRunId'))
    return `${base}/pipelines/${encodeURIComponent(of('pipelineRunId'))}`
  if (type?.startsWith('chat_') || type === 'pell_initiative')
    return chatTarget(base || here.wsBase, of('conversationId'), here)
  if (taskId) {
    const query = new URLSearchParams({ card: taskId })
    if (of('panel') === 'attention') {
      query.set('panel', 'attention')
      if (of('attentionId')) query.set('attention', of('attentionId'))
    }
    return `${project}?${query}`
  }
  if (projectId) return project
  return base || here.wsBase
}
