import type { NotificationStep } from '../../../../api/pipeline-steps.ts'
import type { DiscordPluginStatus, EmailPluginStatus, XPluginStatus } from '../../../../api/plugin-accounts.ts'

interface Plugin {
  installed: boolean
  enabled: boolean
  configured: boolean
}
export const isReady = <Status extends Plugin>(status: Status | null): status is Status =>
  Boolean(status?.installed && status.enabled && status.configured)

/** The server that a step names, otherwise that of the workspace. */
export function discordGuildOf({ discordGuildId }: NotificationStep, status: DiscordPluginStatus | null) {
  const { guilds = [], activeGuildId } = status ?? {}
  const named = (id: string | null | undefined) => guilds.find(({ guildId }) => guildId === id)
  return named(discordGuildId) ?? named(activeGuildId) ?? guilds[0]
}

/** Nobody chooses for a step between several accounts. */
export function emailAccountOf({ emailAccountId }: NotificationStep, status: EmailPluginStatus | null) {
  const accounts = status?.accounts ?? []
  return (
    accounts.find(({ accountId }) => accountId === emailAccountId) ?? (accounts.length === 1 ? accounts[0] : undefined)
  )
}

export function xAccountOf({ xAccountId }: NotificationStep, status: XPluginStatus | null) {
  const { accounts = [], activeAccountId } = status ?? {}
  const named = (id: string | null | undefined) => accounts.find(({ accountId }) => accountId === id)
  return named(xAccountId) ?? named(activeAccountId) ?? (accounts.length === 1 ? accounts[0] : undefined)
}

/** Where nobody has chosen yet, the first account is proposed. It counts once somebody agrees. */
export const proposedXAccountOf = (step: NotificationStep, status: XPluginStatus | null) =>
  xAccountOf(step, status) ?? status?.accounts?.[0]

export const isBlank = (text: string | undefined) => !text?.trim()
