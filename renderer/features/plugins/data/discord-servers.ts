import { useQuery } from '@tanstack/react-query'
import {
  getDiscordStatus,
  listDiscordGuildChannels,
  removeDiscordGuild,
  saveDiscordGuild,
} from '../../../api/plugin-accounts.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { DEFAULT_DISCORD_STATUS } from '../logic/connections.ts'
import { useOutcome } from './operations.ts'
import { usePluginsPage } from './page-context.ts'

/** The channels of one server, read again whenever it is looked at. */
function useDiscordChannels(guildId: string | undefined, isOpen: boolean) {
  const t = useText()
  const { orgSlug, wsSlug } = usePluginsPage()
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['discord-channels', orgSlug, wsSlug, guildId],
    queryFn: () => listDiscordGuildChannels(orgSlug, wsSlug, guildId!),
    enabled: isOpen && guildId !== undefined,
  })
  return {
    channels: data ?? [],
    error: error && !isFetching ? safeErrorMessage(error, t('discord.workspacePanel.channelsLoadError')) : '',
    isLoading: isFetching,
    retry: () => void refetch(),
  }
}

/** The servers of the workspace: which one is in detail, its channels, and what can be changed. */
export function useDiscordServers(selected: string | null, select: (guildId: string | null) => void) {
  const t = useText()
  const { orgSlug, wsSlug, plugins, panel } = usePluginsPage()
  const { succeed } = useOutcome()
  const { guilds, activeGuildId } = plugins.discord
  const find = (guildId: string | null | undefined) => guilds.find((guild) => guild.guildId === guildId)
  const current = find(selected) ?? find(activeGuildId) ?? guilds[0]
  const read = async () => ({ ...DEFAULT_DISCORD_STATUS, ...(await getDiscordStatus(orgSlug, wsSlug)) })
  return {
    current,
    channels: useDiscordChannels(current?.guildId, panel.value === 'discord'),
    async activate(guildId: string) {
      const discord = await changeOnce(() => saveDiscordGuild(orgSlug, wsSlug, guildId, { active: true }), {
        read,
        isDone: (now) => now.activeGuildId === guildId,
      })
      select(guildId)
      await succeed(t('discord.workspacePanel.activeSaved'), { discord })
    },
    async setDefaultChannel(guildId: string, channelId: string) {
      const discord = await saveDiscordGuild(orgSlug, wsSlug, guildId, { defaultChannelId: channelId || null })
      await succeed(t('discord.workspacePanel.channelSaved'), { discord })
    },
    async remove(guildId: string) {
      const discord = await changeOnce(() => removeDiscordGuild(orgSlug, wsSlug, guildId), {
        read,
        isDone: ({ guilds: now }) => !now.some((guild) => guild.guildId === guildId),
      })
      select(null)
      await succeed(t('discord.workspacePanel.serverRemoved'), { discord })
    },
  }
}
