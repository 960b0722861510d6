import type { GithubConnectionStatus, GithubRepository } from '../../renderer/api/github.ts'
import type { DiscordPluginStatus, EmailPluginStatus, XPluginStatus } from '../../renderer/api/plugin-accounts.ts'
import { requiredText } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { textOf } from '../server/input.ts'
import { pluginRowOf, refusalOf } from './plugins.ts'

/** Whether a service is installed and switched on says its plugin. */
type Own<Status> = Omit<Status, 'installed' | 'enabled'>

/** The outside services of a workspace, under the workspace's own id. */
interface IntegrationsRow {
  id: string
  github: GithubConnectionStatus
  discord: DiscordPluginStatus
  x: Own<XPluginStatus>
  email: Own<EmailPluginStatus>
}
export type Service = Exclude<keyof IntegrationsRow, 'id'>

const integrations = (cloud: Cloud) => cloud.table<IntegrationsRow>('integrations')

const unconnected = (id: string): IntegrationsRow => ({
  id,
  github: { workspaceConnected: false, repositoryCreationAvailable: false },
  discord: { workspaceConnected: false, guilds: [] },
  x: { configured: false, accounts: [], recentPublications: [] },
  email: { configured: false, accounts: [] },
})

export const integrationsOf = (cloud: Cloud, workspaceId: string): IntegrationsRow =>
  integrations(cloud).get(workspaceId) ?? integrations(cloud).add(unconnected(workspaceId))

/** Forgets the accounts of a service together with its plugin. */
export const disconnect = (cloud: Cloud, workspaceId: string, service: Service) =>
  Object.assign(integrationsOf(cloud, workspaceId), { [service]: unconnected(workspaceId)[service] })

const stateOf = (cloud: Cloud, workspaceId: string, service: Service) => {
  const row = pluginRowOf(cloud, workspaceId, service)
  return { installed: Boolean(row), enabled: row?.enabled ?? false }
}

/** A service as the page reads it. */
export const statusOf = <Name extends Service>(cloud: Cloud, workspaceId: string, service: Name) => ({
  ...integrationsOf(cloud, workspaceId)[service],
  ...stateOf(cloud, workspaceId, service),
})

/** Which services work already, as the set-up and the agents ask. */
export function connectedServices(cloud: Cloud, workspaceId: string) {
  const { github, discord, x, email } = integrationsOf(cloud, workspaceId)
  const state = (slug: Service, configured: boolean) => ({
    slug,
    ...stateOf(cloud, workspaceId, slug),
    configured,
  })
  return [
    state('github', github.workspaceConnected),
    state('discord', discord.workspaceConnected),
    state('x', x.configured),
    state('email', email.configured),
  ]
}

/** Adds a mailbox from its settings. Its password is tried and kept nowhere. */
export function addMailbox(cloud: Cloud, workspaceId: string, settings: Record<string, unknown>) {
  const { email } = integrationsOf(cloud, workspaceId)
  const address = textOf(settings['email']) || textOf(settings['smtpUser']) || requiredText(settings, 'username')
  const provider = textOf(settings['provider']) || null
  email.accounts.push({
    accountId: crypto.randomUUID(),
    email: address,
    provider,
    label: null,
    needsAttention: refusalOf(settings) !== undefined,
  })
  Object.assign(email, { configured: true, senderEmail: email.senderEmail ?? address })
}

/** What the connected GitHub account can reach. */
export interface RepositoryRow extends GithubRepository {
  workspaceId: string
}
export const repositories = (cloud: Cloud) => cloud.table<RepositoryRow>('githubRepositories')
