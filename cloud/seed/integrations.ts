import { integrationsOf, repositories } from '../people/integrations.ts'
import { workspacePlugins } from '../people/plugins.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES, seedId } from './plan.ts'
import { sayIn } from '../server/words.ts'

const REPOSITORIES = ['website', 'mobile-app', 'design-tokens', 'search-service', 'handbook', 'infrastructure']

/** Installed in each workspace: since how many days, whether they are on, and how they stand. */
const INSTALLED = [
  ['github', 60, true, 'ready'],
  ['discord', 45, true, 'ready'],
  ['x', 90, true, 'ready'],
  ['email', 60, true, 'ready'],
  ['calendar', 30, true, 'needs_reconnect'],
  ['news-feeds', 12, true, 'ready'],
  ['status-page', 5, false, 'ready'],
] as const

const seed: Seed = (cloud) => {
  for (const { language, workspaceId } of PLACES) {
    const isFrench = language === 'fr'
    const say = sayIn(language)
    Object.assign(integrationsOf(cloud, workspaceId), {
      github: {
        workspaceConnected: true,
        authMode: 'app',
        installationAccountLogin: 'acme',
        installationAccountType: 'Organization',
        connectedAt: daysFromNow(-60),
        repositoryCreationAvailable: true,
      },
      discord: {
        workspaceConnected: true,
        authMode: 'app',
        activeGuildId: 'guild-acme',
        connectedAt: daysFromNow(-45),
        connectedByUserId: PEOPLE.ada,
        guilds: [
          {
            guildId: 'guild-acme',
            guildName: 'Acme',
            connectedAt: daysFromNow(-45),
            connectedDiscordUsername: 'ada',
            needsAttention: false,
            defaultChannelId: 'channel-news',
          },
          {
            guildId: 'guild-beta',
            guildName: say('Beta testers', 'Bêta-testeurs'),
            connectedAt: daysFromNow(-20),
            needsAttention: true,
            defaultChannelId: null,
          },
        ],
      },
      x: {
        configured: true,
        activeAccountId: 'x-acme',
        accounts: [
          {
            accountId: 'x-acme',
            username: 'acme',
            label: 'Acme',
            needsAttention: false,
            connectedAt: daysFromNow(-30),
          },
          {
            accountId: 'x-labs',
            username: 'acmelabs',
            label: 'Labs',
            needsAttention: true,
            connectedAt: daysFromNow(-90),
          },
        ],
        recentPublications: [
          {
            id: seedId(17, isFrench ? 101 : 1),
            mode: 'post',
            status: 'failed',
            text: say('The new search is here.', 'La nouvelle recherche est là.'),
            createdAt: daysFromNow(-1),
            error: say('The account must be connected again.', 'Le compte doit être reconnecté.'),
          },
          {
            id: seedId(17, isFrench ? 102 : 2),
            mode: 'thread',
            status: 'published',
            threadItems: [say('How we made it faster', 'Comment nous l’avons accélérée'), '1/2', '2/2'],
            publishedAt: daysFromNow(-6),
            createdAt: daysFromNow(-6),
          },
        ],
      },
      email: {
        configured: true,
        senderEmail: 'hello@acme.test',
        accounts: [
          {
            accountId: 'sender-hello',
            email: 'hello@acme.test',
            provider: 'infomaniak',
            label: say('Customers', 'Clients'),
            needsAttention: false,
          },
          { accountId: 'sender-news', email: 'news@acme.test', provider: null, label: null, needsAttention: true },
        ],
      },
    })
    for (const [slug, days, enabled, configStatus] of INSTALLED)
      workspacePlugins(cloud).add({
        workspaceId,
        slug,
        enabled,
        configStatus,
        installedById: PEOPLE.ada,
        installedAt: daysFromNow(-days),
        config: {},
      })
    REPOSITORIES.forEach((name, at) =>
      repositories(cloud).add({
        id: `${workspaceId}-repository-${at}`,
        workspaceId,
        fullName: `acme/${name}`,
        description: null,
        visibility: at % 3 ? 'private' : 'public',
        pushedAt: daysFromNow(-at * 2),
        cloneUrl: `https://github.com/acme/${name}.git`,
      }),
    )
  }
}
export default seed
