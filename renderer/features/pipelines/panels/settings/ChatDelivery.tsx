/*
 * Edits the chat part of a notification step: the conversation, who is notified and the message.
 * The conversations come from `host.integrations` and are turned into options on each render,
 * while the step stores just the id of the chosen one. Each of the three fields sends its own edit
 * through `update`.
 */
import type { ChatConversation } from '../../../../api/chat.ts'
import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import { useText, type Translate } from '../../../../core/i18n.ts'
import { phrase } from '../../../../core/names.ts'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { TemplateTextField } from '../../fields/TemplateField.tsx'
import type { SettingsProps } from './props.ts'

/**
 * The keys are what the step stores, the values are text keys. Each value needs a second text
 * ending in `Description`, which is built below.
 */
const NOTIFY_MODES = {
  mentions: 'pipelines.notifications.chatNotifyMentions',
  participants: 'pipelines.notifications.chatNotifyParticipants',
  silent: 'pipelines.notifications.chatNotifySilent',
} as const
const MODES = Object.keys(NOTIFY_MODES) as (keyof typeof NOTIFY_MODES)[]

/**
 * A conversation of type `context` keeps its bare name; others go through `phrase` with a leading
 * `# `. The second line falls back in steps: the conversation's description unless empty, then its
 * context type, then the general workspace text.
 */
const toOption = ({ id, type, name, description, contextType }: ChatConversation, t: Translate) => ({
  value: id,
  label: type === 'context' ? name : phrase('# ', name),
  description:
    description ||
    (contextType
      ? t('pipelines.notifications.chatContextDescription', { context: contextType })
      : t('pipelines.notifications.chatWorkspaceDescription')),
})

/** What is said in the chat, where, and who hears of it. */
export function ChatDelivery({ step, host, update }: SettingsProps<NotificationStep>) {
  const t = useText()
  // The conversation has no default, so the field can show its placeholder. A missing notify mode
  // reads as `mentions`.
  const { chatConversationId, chatNotifyMode = 'mentions', chatMessage = '' } = step
  return (
    <div className="grid gap-4 border-t border-line px-3 py-3">
      <ChoiceField
        label={t('pipelines.notifications.chatConversation')}
        placeholder={t('pipelines.notifications.chatConversationPlaceholder')}
        emptyMessage={t('pipelines.notifications.chatNoConversations')}
        searchable
        value={chatConversationId}
        options={host.integrations.conversations.value.map((conversation) => toOption(conversation, t))}
        onChange={(chosen) => update({ chatConversationId: chosen })}
      />
      <ChoiceField
        label={t('pipelines.notifications.chatNotifyMode')}
        value={chatNotifyMode}
        options={MODES.map((value) => ({
          value,
          label: t(NOTIFY_MODES[value]),
          description: t(`${NOTIFY_MODES[value]}Description`),
        }))}
        onChange={(chosen) => update({ chatNotifyMode: chosen })}
      />
      <TemplateTextField
        label={t('pipelines.notifications.chatCustomMessage')}
        placeholder={t('pipelines.notifications.chatCustomMessagePlaceholder')}
        steps={host.steps}
        value={chatMessage}
        onChange={(next) => update({ chatMessage: next })}
      />
    </div>
  )
}
