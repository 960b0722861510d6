/*
 * Works out for each notification channel whether it can be used, whether something is still
 * missing and which sentence tells people so. A state function takes the step and the loaded
 * integrations, looks up the account, server or conversation that would be used, and picks the
 * first sentence that applies: loading and errors come before missing connections, and those
 * before missing choices. Nothing is stored here. `withChannel` turns a channel on or off by
 * returning the changed fields, which the caller has to merge into the step.
 */
import type { NotificationChannel, NotificationStep } from '../../../../api/pipeline-steps.ts'
import type { Translate } from '../../../../core/i18n.ts'
import type { Integrations } from '../host.ts'
import { discordGuildOf, emailAccountOf, isBlank, isReady, xAccountOf } from './accounts.ts'

/**
 * The two flags are worked out separately, and neither implies the other: a Discord step that
 * names a channel is complete even while the workspace isn't connected.
 */
export interface ChannelState {
  isAvailable: boolean
  /** Nothing is missing for a message to arrive. */
  isComplete: boolean
  text: string
}

type StateOf = (step: NotificationStep, integrations: Integrations, t: Translate) => ChannelState

const chat: StateOf = ({ chatConversationId }, { conversations: { value, isLoading, error } }, t) => {
  // An id that is no longer in the list finds nothing, so the step counts as one without a
  // conversation.
  const chosen = value.find(({ id }) => id === chatConversationId)
  const isAvailable = !isLoading && value.length > 0
  const text = () => {
    // Asked first, since an empty list says nothing while it is still loading.
    if (isLoading) return t('pipelines.notifications.chatChecking')
    if (error) return error
    if (!value.length) return t('pipelines.notifications.chatNoConversations')
    return chosen
      ? t('pipelines.notifications.chatDescription', { channel: chosen.name })
      : t('pipelines.notifications.chatNeedsConversation')
  }
  return { isAvailable, isComplete: chosen !== undefined, text: text() }
}

const discord: StateOf = (step, { discord: { value: status, isLoading, error } }, t) => {
  const guild = discordGuildOf(step, status)
  const isConnected = status?.workspaceConnected === true
  // The step's own channel wins, but the default channel of the server is enough.
  const isComplete = Boolean(step.discordChannelId || guild?.defaultChannelId)
  const text = () => {
    if (isLoading) return t('pipelines.notifications.discordChecking')
    if (error) return error
    if (!isConnected) return t('pipelines.notifications.discordConnectFirst')
    if (guild?.needsAttention) return t('pipelines.notifications.discordNeedsAttention')
    if (!isComplete) return t('pipelines.notifications.discordNeedsChannel')
    // A channel or a message of its own makes the step custom; a message of nothing but spaces
    // doesn't.
    const isOwn = step.discordChannelId || !isBlank(step.discordMessage)
    return t(
      isOwn ? 'pipelines.notifications.discordCustomDescription' : 'pipelines.notifications.discordDescription',
      {
        server: guild?.guildName ?? '',
      },
    )
  }
  return { isAvailable: isConnected && guild !== undefined && !guild.needsAttention, isComplete, text: text() }
}

const email: StateOf = (step, { email: { value: status, isLoading, error } }, t) => {
  const account = emailAccountOf(step, status)
  const isAvailable = isReady(status)
  // `emailAccountOf` picks a single account by itself but never chooses among several. With two
  // accounts and no id in the step the sender is missing, and the channel stays incomplete however
  // many recipients there are.
  const lacksSender = isAvailable && status.accounts.length > 1 && !account
  // Members and typed addresses are added up, so two members and one address make 3. Somebody in
  // both lists counts twice.
  const count = (step.emailRecipientUserIds?.length ?? 0) + (step.emailTo?.length ?? 0)
  const text = () => {
    if (isLoading) return t('pipelines.notifications.emailChecking')
    if (error) return error
    if (!isAvailable) return t('pipelines.notifications.emailConnectFirst')
    if (lacksSender) return t('pipelines.notifications.emailNeedsSenderAccount')
    if (!count) return t('pipelines.notifications.emailNeedsRecipients')
    if (account?.needsAttention) return t('pipelines.notifications.emailSelectedAccountNeedsAttention')
    if (!isBlank(step.emailSubject) || !isBlank(step.emailMessage))
      return t('pipelines.notifications.emailCustomDescription', { count })
    return t('pipelines.notifications.emailDescription', { email: account?.email ?? status.senderEmail ?? '' })
  }
  return { isAvailable, isComplete: count > 0 && !lacksSender, text: text() }
}

const x: StateOf = (step, { x: { value: status, isLoading, error } }, t) => {
  // Takes the account that counts, not the proposed one: what the panel merely suggests leaves the
  // channel incomplete.
  const account = xAccountOf(step, status)
  const isAvailable = isReady(status)
  const text = () => {
    if (isLoading) return t('pipelines.notifications.xChecking')
    if (error) return error
    if (!isAvailable) return t('pipelines.notifications.xConnectFirst')
    if (!account) return t('pipelines.notifications.xNeedsAccount')
    if (account.needsAttention) return t('pipelines.notifications.xSelectedAccountNeedsAttention')
    const isOwn = !isBlank(step.xPostText) || Boolean(step.xThreadItems?.length)
    return t(isOwn ? 'pipelines.notifications.xCustomDescription' : 'pipelines.notifications.xDescription', {
      username: account.username,
    })
  }
  return { isAvailable, isComplete: account !== undefined && !account.needsAttention, text: text() }
}

/** Whether a notification can go out on a channel, and what is still missing. */
export const CHANNEL_STATES: Record<NotificationChannel, StateOf> = {
  in_app: (_step, _integrations, t) => ({
    isAvailable: true,
    isComplete: true,
    text: t('pipelines.notifications.inAppDescription'),
  }),
  chat,
  discord,
  email,
  x,
}

/** There is always one: a notification that goes nowhere goes into the app. */
export const channelsOf = ({ channels }: NotificationStep): readonly NotificationChannel[] =>
  channels?.length ? channels : ['in_app']

/**
 * With no channels stored, turning on email gives ['in_app', 'email'], because `channelsOf`
 * supplies the app first. Turning off the last channel gives ['in_app'] again. Turning on chat
 * fills in the first conversation and the mode 'mentions' only where the step has none; turning it
 * off leaves both in the step, so they return with it.
 */
export function withChannel(
  step: NotificationStep,
  channel: NotificationChannel,
  { conversations }: Integrations,
): Partial<NotificationStep> {
  const known = channelsOf(step)
  const isOn = known.includes(channel)
  const channels = isOn ? known.filter((other) => other !== channel) : [...known, channel]
  return {
    channels: channels.length ? channels : ['in_app'],
    ...(channel === 'chat' &&
      !isOn && {
        chatConversationId: step.chatConversationId || conversations.value[0]?.id,
        chatNotifyMode: step.chatNotifyMode ?? 'mentions',
      }),
  }
}
