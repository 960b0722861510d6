/*
 * Finds the words for a notice: one sentence for what happened or, for a task attention, an action
 * with its colour and a line of detail. Types whose sentence follows a fixed pattern are looked up
 * in tables from type to text key, and a switch handles those that need more from `meta`. Where
 * `metaText` reads a field, anything but a string comes out empty, so the code after it can fall
 * back with `||`.
 */
import type { UserNotification } from '../../api/notifications.ts'
import type { Translate } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import { cleanAttentionText, cleanNotificationText } from './clean-text.ts'

/**
 * A missing `meta`, a missing name and a value of another type all give an empty string: `{
 * deliveryId: 5 }` counts as no delivery.
 */
export const metaText = ({ meta }: UserNotification, name: string) => {
  const value = meta?.[name]
  return typeof value === 'string' ? value : ''
}

/**
 * Gives 0 for what is not a list, so the sentence still gets a number.
 */
const countOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)

/** What happened to the card `title`. */
const CARD_TEXTS: Record<string, TextKey> = {
  comment_added: 'sidebar.notification.commentAdded',
  task_created: 'sidebar.notification.taskCreated',
  task_moved: 'sidebar.notification.taskMoved',
  task_archived: 'sidebar.notification.taskArchived',
  task_assigned: 'sidebar.notification.taskAssigned',
}
/**
 * `isChatNotificationType` tests the keys of this table as well, so an entry added here widens
 * that test.
 */
const CHAT_TEXTS: Record<string, TextKey> = {
  chat_mention: 'sidebar.notification.chatMention',
  chat_reply: 'sidebar.notification.chatReply',
  chat_pipeline_message: 'sidebar.notification.chatPipelineMessage',
}
/**
 * `chat_dm` is here and not in `CHAT_TEXTS` because its sentence takes no channel;
 * `isChatNotificationType` therefore names it separately.
 */
const PLAIN_TEXTS: Record<string, TextKey> = {
  member_added: 'sidebar.notification.memberAdded',
  member_removed: 'sidebar.notification.memberRemoved',
  mission_delivery: 'delegation.deliveryReady',
  chat_dm: 'sidebar.notification.chatDm',
  pell_initiative: 'pellFollowUp.title',
}
const MAIL_TEXTS: Record<string, TextKey> = {
  budget_near: 'sidebar.notification.mailAiBudgetNear',
  budget_reached: 'sidebar.notification.mailAiBudgetReached',
  history_completed: 'sidebar.notification.mailAiHistoryCompleted',
}

export const isAttention = ({ type }: UserNotification) => type?.startsWith('task_attention_')
export const isChatNotificationType = (type: string) => type === 'chat_dm' || type in CHAT_TEXTS

/** What happened, in one sentence; an attention has lines of its own instead. */
export function notificationText(notice: UserNotification, t: Translate): string {
  const { type, meta } = notice
  const title = notice.taskTitle || t('common.untitled')
  // Empty rather than a general sentence, which lets `noticeName` go on to the title of the card.
  if (isAttention(notice)) return ''
  if (CARD_TEXTS[type]) return t(CARD_TEXTS[type], { title })
  if (CHAT_TEXTS[type])
    return t(CHAT_TEXTS[type], { channel: metaText(notice, 'conversationName') || t('appChat.title') })
  if (PLAIN_TEXTS[type]) return t(PLAIN_TEXTS[type])
  switch (type) {
    case 'task_deleted':
      return t('sidebar.notification.taskDeleted', { title: metaText(notice, 'taskTitle') || t('common.untitled') })
    case 'task_assignments_updated':
      return t('sidebar.notification.taskAssignmentsUpdated', {
        title,
        added: countOf(meta?.['addedAssigneeIds']),
        removed: countOf(meta?.['removedAssigneeIds']),
      })
    case 'pipeline_notification':
      // If cleaning leaves nothing of the message, the general sentence takes its place.
      return cleanNotificationText(meta?.['message'], 400) || t('sidebar.notification.pipelineNotification')
    case 'mail_ai_notification':
      // A kind that is missing or not in the table reads as a blocked job.
      return t(MAIL_TEXTS[metaText(notice, 'kind')] ?? 'sidebar.notification.mailAiJobBlocked')
    default:
      return t('sidebar.notification.projectUpdated')
  }
}

/** What an attention asks for or came to, with the colour that says so. */
export function attentionAction(notice: UserNotification): { key: TextKey; tone: string } {
  switch (notice.type) {
    case 'task_attention_resolved':
      return { key: 'sidebar.notification.actionAttentionResolved', tone: 'text-success' }
    case 'task_attention_dismissed':
      return { key: 'sidebar.notification.actionAttentionDismissed', tone: 'text-slate' }
    // Whatever is neither resolved nor dismissed counts as open. Only the kind `approval` asks for
    // an approval; a missing or different kind gets the warning.
    default:
      return metaText(notice, 'attentionKind') === 'approval'
        ? { key: 'sidebar.notification.actionApprovalRequested', tone: 'text-blue' }
        : { key: 'sidebar.notification.actionAttentionRaised', tone: 'text-warning' }
  }
}

/**
 * Joins title and details into one line: `Build failed` and `See log` become `Build failed: See
 * log`, while `Deploy now?` ends in a mark of its own and gets no colon. Without a title the
 * details are dropped too.
 */
export function attentionDetail(notice: UserNotification): string {
  const title = metaText(notice, 'attentionTitle').trim()
  const details = metaText(notice, 'attentionDetails').trim()
  if (!title) return ''
  const whole = details ? `${title}${/[.!?…]$/.test(title) ? '' : ':'} ${details}` : title
  // The second cleaner runs only if the first one leaves nothing.
  return cleanAttentionText(whole, 220) || cleanNotificationText(whole, 200)
}

/** What the notice is called where it stands alone, such as in a menu. */
export const noticeName = (notice: UserNotification, t: Translate) =>
  notificationText(notice, t) || notice.taskTitle || t('common.untitled')
