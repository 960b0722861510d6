/*
 * Draws a connected Discord server twice: as a row to pick it from a list, and as a panel with its
 * default channel and the buttons to activate or remove it. Neither part keeps state of its own.
 * The parent says which server is selected, which one is active and what is being saved, and it
 * hears of each click or choice through a callback.
 */
import { CircleCheck, Hash, Megaphone, Server, Trash2, TriangleAlert } from 'lucide-react'
import type { DiscordPluginStatus } from '../../../api/plugin-accounts.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { useDiscordServers } from '../data/discord-servers.ts'

type Guild = DiscordPluginStatus['guilds'][number]

/**
 * Where the icons of servers are loaded from.
 */
const IMAGES = 'https://cdn.discordapp.com'

/**
 * Both parts of the path are encoded, so a character such as "/" cannot change which address is
 * asked for. A server without an icon gets a symbol in a box of the same size, which keeps the
 * rows aligned. The image has an empty `alt` because the name stands next to it.
 */
const DiscordGuildAvatar = ({ guild: { guildId, guildIcon } }: { guild: Guild }) =>
  guildIcon ? (
    <img
      src={`${IMAGES}/icons/${encodeURIComponent(guildId)}/${encodeURIComponent(guildIcon)}.png?size=64`}
      alt=""
      className="size-9 shrink-0 rounded-md"
    />
  ) : (
    <span className="grid size-9 shrink-0 place-items-center rounded-md bg-press text-muted">
      <Server size={16} aria-hidden />
    </span>
  )

interface RowProps {
  guild: Guild
  /**
   * Active and current are independent. This one only adds a badge.
   */
  isActive: boolean
  /**
   * The row whose server is selected: it is highlighted and marked with `aria-current`.
   */
  isCurrent: boolean
  /**
   * Only selects. Making a server the active one is left to `onActivate` in the panel.
   */
  onSelect(): void
}

export function DiscordGuildRow({ guild, isActive, isCurrent, onSelect }: RowProps) {
  const t = useText()
  return (
    <li>
      <button
        type="button"
        aria-current={isCurrent}
        onClick={onSelect}
        className={`flex w-full items-center gap-3 rounded-lg border px-3 py-2 text-left transition hover:bg-hover ${isCurrent ? 'border-accent/40 bg-accent/8' : 'border-line'}`}
      >
        <DiscordGuildAvatar guild={guild} />
        <span className="min-w-0 flex-1">
          <span className="block truncate leading-5 font-medium">{guild.guildName}</span>
          <span className="block truncate text-xs leading-4 text-muted">
            {guild.connectedDiscordUsername || t('discord.workspacePanel.connectedByUnknown')}
          </span>
        </span>
        {guild.needsAttention && <Badge variant="warning">{t('discord.workspacePanel.needsAttention')}</Badge>}
        {isActive && <Badge variant="success">{t('discord.workspacePanel.activeBadge')}</Badge>}
      </button>
    </li>
  )
}

interface DetailProps {
  guild: Guild
  isActive: boolean
  /**
   * Typed after the hook, so a change to what it returns shows up here as a type error.
   */
  channels: ReturnType<typeof useDiscordServers>['channels']
  /**
   * Anything but `null` locks the channel choice and both buttons. The value decides which button
   * shows the spinner; when the server is already active, saving shows none, because the activate
   * button is not there.
   */
  busy: 'saving' | 'removing' | null
  onActivate(): void
  /**
   * Gets an empty text when "no default channel" is chosen, so the parent has to handle that as
   * well as an id.
   */
  onChannel(channelId: string): void
  onRemove(): void
}

/**
 * A server that needs attention cannot change its channel, but it can still be activated or
 * removed.
 */
export function DiscordGuildDetail({ guild, isActive, channels, busy, onActivate, onChannel, onRemove }: DetailProps) {
  const t = useText()
  const { needsAttention, defaultChannelId } = guild
  const State = needsAttention ? TriangleAlert : CircleCheck
  const options = channels.channels.map(({ id, name, type, topic }) => {
    const isNews = type === 'announcement'
    // An announcement channel is described as such even if it has a topic; other channels show
    // their topic.
    const description = isNews ? t('discord.workspacePanel.announcementChannel') : topic
    const Icon = isNews ? Megaphone : Hash
    // With an empty or missing topic the spread adds nothing, so the option has no `description`
    // at all.
    return { value: id, label: name, icon: <Icon size={14} aria-hidden />, ...(description && { description }) }
  })
  return (
    <section className="grid gap-3 rounded-lg border border-line bg-elevated p-4">
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h4 className="leading-5 font-semibold wrap-anywhere">{guild.guildName}</h4>
          <p className="text-xs leading-4 text-muted">
            {t(isActive ? 'discord.workspacePanel.activeServerDesc' : 'discord.workspacePanel.inactiveServerDesc')}
          </p>
        </div>
        <State size={16} aria-hidden className={`shrink-0 ${needsAttention ? 'text-warning' : 'text-success'}`} />
      </div>
      {needsAttention && <Callout tone="warning">{t('discord.workspacePanel.attentionDesc')}</Callout>}
      <SelectField
        label={t('discord.workspacePanel.defaultChannelLabel')}
        placeholder={t('discord.workspacePanel.defaultChannelPlaceholder')}
        value={defaultChannelId ?? ''}
        options={[{ value: '', label: t('discord.workspacePanel.noDefaultChannel') }, ...options]}
        disabled={channels.isLoading || needsAttention || busy !== null}
        onChange={onChannel}
      />
      {channels.isLoading && (
        <p role="status" className="flex items-center gap-2 text-xs text-muted">
          <Spinner />
          {t('discord.workspacePanel.channelsLoading')}
        </p>
      )}
      {channels.error && <RetryCallout onRetry={channels.retry}>{channels.error}</RetryCallout>}
      <div className="flex flex-wrap gap-2">
        {!isActive && (
          <Button variant="secondary" size="sm" disabled={busy !== null} onClick={onActivate}>
            {busy === 'saving' && <Spinner />}
            {t('discord.workspacePanel.setActive')}
          </Button>
        )}
        <Button variant="ghost" size="sm" className="ml-auto text-error!" disabled={busy !== null} onClick={onRemove}>
          {busy === 'removing' ? <Spinner /> : <Trash2 size={14} aria-hidden />}
          {t('discord.workspacePanel.removeServer')}
        </Button>
      </div>
    </section>
  )
}
