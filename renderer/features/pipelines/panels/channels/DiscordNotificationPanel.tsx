/*
 * Edits where a notification is posted on Discord and the text it has there, with a preview below.
 * The server is resolved from the step and the integration status, and its channels are then
 * queried. The query lives in the outer component because both the channel field and the preview's
 * heading need it. Server and channel are stored on the step as ids; the names come from the
 * status and the query.
 */
import { useQuery } from '@tanstack/react-query'
import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import { listDiscordGuildChannels, type DiscordGuildChannel } from '../../../../api/plugin-accounts.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText, type Translate } from '../../../../core/i18n.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../../ui/layout/RetryCallout.tsx'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import type { SettingsProps } from '../settings/props.ts'
import { discordGuildOf } from './accounts.ts'
import { ChannelHeader, OwnMessage, Preview, useMainMessage } from './parts.tsx'

type Props = SettingsProps<NotificationStep>
type Guild = NonNullable<ReturnType<typeof discordGuildOf>>

/**
 * Loads the channels only for a known server that doesn't need attention. The server's id is part
 * of the query key, so each server has its own cached list. The list is fetched again on each
 * mount, even when it is still fresh, so channels added meanwhile turn up.
 */
function useGuildChannels({ orgSlug, wsSlug }: Props['host'], guild: Guild | undefined) {
  const guildId = guild?.guildId ?? ''
  return useQuery({
    queryKey: ['discord-channels', orgSlug, wsSlug, guildId],
    queryFn: () => listDiscordGuildChannels(orgSlug, wsSlug, guildId),
    enabled: guild !== undefined && !guild.needsAttention,
    refetchOnMount: 'always',
  })
}

/**
 * The default mark outranks the announcement mark, and the topic comes last. A channel may have
 * none of these; the caller then leaves the description out.
 */
const hintOf = ({ isDefault, type, topic }: DiscordGuildChannel, t: Translate) => {
  if (isDefault) return t('pipelines.notifications.discordDefaultChannel')
  return type === 'announcement' ? t('pipelines.notifications.discordAnnouncementChannel') : topic
}

interface PlaceProps extends Props {
  guild: Guild
  channelId: string
  channels: ReturnType<typeof useGuildChannels>
}

/**
 * Needs a loaded Discord status, which the non-null assertion relies on: the panel renders this
 * only when the status reports a connected workspace. Choosing a channel also stores the server's
 * id, so a server that was only resolved for the step becomes its own.
 */
function Place({ host, update, guild, channelId, channels }: PlaceProps) {
  const t = useText()
  const { guilds, activeGuildId } = host.integrations.discord.value!
  const list = channels.data ?? []
  // With a single server there is nothing to choose, so the field is left out.
  const servers = guilds.length > 1 && (
    <ChoiceField
      label={t('pipelines.notifications.discordServer')}
      value={guild.guildId}
      options={guilds.map(({ guildId, guildName, needsAttention }) => {
        const active = guildId === activeGuildId ? t('pipelines.notifications.discordActiveServer') : ''
        // The need for attention replaces the active mark, as an option has room for one
        // description.
        const description = needsAttention ? t('pipelines.notifications.discordNeedsAttention') : active
        return { value: guildId, label: guildName, ...(description && { description }) }
      })}
      onChange={(chosen) => {
        const next = guilds.find(({ guildId }) => guildId === chosen)
        // A channel belongs to one server, so both ids change in the same update. The new server's
        // default channel is taken, or an empty id, which leads to the request to pick a channel.
        update({ discordGuildId: chosen, discordChannelId: next?.defaultChannelId ?? '' })
      }}
    />
  )
  // The channel query is off for such a server, so only the warning is shown. The server field
  // stays, or the user couldn't switch to another one.
  if (guild.needsAttention)
    return (
      <>
        {servers}
        <Callout tone="warning">{t('pipelines.notifications.discordNeedsAttention')}</Callout>
      </>
    )
  return (
    <>
      {servers}
      <ChoiceField
        label={t('pipelines.notifications.discordChannel')}
        disabled={channels.isFetching || !list.length}
        placeholder={t(
          channels.isFetching
            ? 'pipelines.notifications.discordChannelsLoading'
            : 'pipelines.notifications.discordChannelPlaceholder',
        )}
        searchable={list.length > 8}
        value={channelId}
        options={list.map((channel) => {
          const description = hintOf(channel, t)
          return { value: channel.id, label: channel.name, ...(description && { description }) }
        })}
        onChange={(chosen) => update({ discordGuildId: guild.guildId, discordChannelId: chosen })}
      />
      {channels.isError && (
        <RetryCallout isRetrying={channels.isFetching} onRetry={channels.refetch}>
          {safeErrorMessage(channels.error, t('discord.workspacePanel.channelsLoadError'))}
        </RetryCallout>
      )}
      {!channelId && !channels.isFetching && (
        <Callout tone="warning">{t('pipelines.notifications.discordNeedsChannel')}</Callout>
      )}
    </>
  )
}

/** Where a notification appears on Discord, and what it says there. */
export function DiscordNotificationPanel(props: Props) {
  const { step, host, update } = props
  const t = useText()
  const { value: status, isLoading } = host.integrations.discord
  const guild = discordGuildOf(step, status)
  const channels = useGuildChannels(host, guild)
  // An empty id on the step counts as no choice and falls back to the server's default channel.
  // The fallback is only shown, not written to the step.
  const channelId = step.discordChannelId || guild?.defaultChannelId || ''
  // Until the list arrives, or when the channel isn't in it, the preview shows the id in place of
  // the name.
  const channelName = channels.data?.find(({ id }) => id === channelId)?.name ?? channelId
  const main = useMainMessage(step)
  return (
    <>
      <ChannelHeader channel="discord" description="pipelines.notifications.discordSettingsDescription" />
      {isLoading && <p className="text-muted">{t('pipelines.notifications.discordChecking')}</p>}
      {!isLoading && status?.workspaceConnected && guild && (
        <Place {...props} guild={guild} channelId={channelId} channels={channels} />
      )}
      {!isLoading && !(status?.workspaceConnected && guild) && (
        <Callout tone="warning">{t('pipelines.notifications.discordConnectFirst')}</Callout>
      )}
      <OwnMessage
        rows={5}
        label={t('pipelines.notifications.discordCustomMessage')}
        placeholder={t('pipelines.notifications.discordCustomMessagePlaceholder')}
        clearLabel={t('pipelines.notifications.discordUseMainMessage')}
        steps={host.steps}
        value={step.discordMessage}
        onChange={(discordMessage) => update({ discordMessage })}
      />
      <Preview
        title={t('pipelines.notifications.discordPreviewTitle')}
        head={`${guild?.guildName ?? t('pipelines.notifications.discord')}${channelId ? ` / #${channelName}` : ''}`}
      >
        {step.discordMessage?.trim() || main}
      </Preview>
    </>
  )
}
