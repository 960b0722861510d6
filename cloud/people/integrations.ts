import type { GithubConnectionStatus, GithubRepository } from '../../renderer/api/github.ts'
import type { DiscordPluginStatus, EmailPluginStatus, XPluginStatus } from '../../renderer/api/plugin-accounts.ts'
import type { Cloud } from '../server/cloud.ts'

/** The outside services of a workspace, under the workspace's own id. */
interface IntegrationsRow {
  id: string
  github: GithubConnectionStatus
  discord: DiscordPluginStatus
  x: XPluginStatus
  email: EmailPluginStatus
}

const integrations = (cloud: Cloud) => cloud.table<IntegrationsRow>('integrations')

const unconnected = (id: string): IntegrationsRow => ({
  id,
  github: { workspaceConnected: false, repositoryCreationAvailable: false },
  discord: { workspaceConnected: false, guilds: [] },
  x: { installed: true, enabled: true, configured: false, accounts: [], recentPublications: [] },
  email: { installed: true, enabled: true, configured: false, accounts: [] },
})

export const integrationsOf = (cloud: Cloud, workspaceId: string): IntegrationsRow =>
  integrations(cloud).get(workspaceId) ?? integrations(cloud).add(unconnected(workspaceId))

/** Which services work already, as the set-up and the agents ask. */
export function connectedServices(cloud: Cloud, workspaceId: string) {
  const { github, discord, x, email } = integrationsOf(cloud, workspaceId)
  const state = (slug: string, configured: boolean) => ({ slug, installed: true, enabled: true, configured })
  return [
    state('github', github.workspaceConnected),
    state('discord', discord.workspaceConnected),
    state('x', x.configured),
    state('email', email.configured),
  ]
}

/** What the connected GitHub account can reach. */
export interface RepositoryRow extends GithubRepository {
  workspaceId: string
}
export const repositories = (cloud: Cloud) => cloud.table<RepositoryRow>('githubRepositories')
