/*
 * Turns a fixed bilingual table into the list of plugins in one language. Each entry is a tuple;
 * pluginCatalog picks the words, gives a version by position and builds a new list on every call.
 * Nothing is stored here: installedPlugins in plugins.ts joins the rows of a workspace to this
 * list by slug, and checkConfig there takes schemas of the shape used here.
 */
import type { CatalogPlugin, PluginConfigSchema } from '../../renderer/api/plugins.ts'
import { pickIn } from '../server/words.ts'

/**
 * English stands first, French second. Both are strings, so the compiler cannot notice a swapped
 * pair; only the order tells them apart.
 */
type Pair = readonly [en: string, fr: string]
/**
 * The name is a plain string when it reads the same in both languages, and a Pair otherwise;
 * pluginCatalog tells the two apart with typeof. The description is a Pair even where both texts
 * are equal. An entry without a schema yields a plugin that has no configSchema key at all, rather
 * than one set to undefined.
 */
type Entry = readonly [
  slug: string,
  name: string | Pair,
  category: string,
  description: Pair,
  configSchema?: PluginConfigSchema,
]

/**
 * The ports are required although they have defaults: checkConfig fills nothing in, so a
 * configuration without imapPort is refused and whoever sends it must include the number. Only tls
 * and folders may be left out.
 */
const MAIL: PluginConfigSchema = {
  required: ['email', 'password', 'imapHost', 'imapPort', 'smtpHost', 'smtpPort'],
  properties: {
    email: { type: 'string' },
    password: { type: 'string' },
    imapHost: { type: 'string' },
    imapPort: { type: 'integer', default: 993 },
    smtpHost: { type: 'string' },
    smtpPort: { type: 'integer', default: 587 },
    tls: { type: 'boolean', default: true },
    folders: { type: 'array', default: ['INBOX'] },
  },
}

/**
 * The order matters twice: it is the order of the resulting list, and it decides the version of
 * each plugin. An entry put in the middle therefore changes the versions of those after it, while
 * one added at the end changes none. Slugs must be unique and stay as they are, because installed
 * rows hold nothing else of the entry: installedPlugins drops a row whose slug is gone from here.
 */
const ENTRIES: readonly Entry[] = [
  [
    'github',
    'GitHub',
    'dev-tools',
    [
      'Agents read issues, open pull requests and follow their checks.',
      'Les agents lisent les tickets, ouvrent des pull requests et suivent leurs vérifications.',
    ],
    { required: ['accessToken'], properties: { accessToken: { type: 'string' }, defaultRepo: { type: 'string' } } },
  ],
  [
    'discord',
    'Discord',
    'communication',
    [
      'Announce releases and answer questions in the servers of the team.',
      'Annonce les versions et réponds aux questions sur les serveurs de l’équipe.',
    ],
  ],
  [
    'email',
    'E-mail',
    'communication',
    [
      'Read and answer the mail of the workspace from its own addresses.',
      'Lis les e-mails de l’espace de travail et réponds depuis ses propres adresses.',
    ],
    MAIL,
  ],
  [
    'x',
    'X',
    'communication',
    ['Publish posts and threads, now or later.', 'Publie des posts et des fils, tout de suite ou plus tard.'],
  ],
  [
    'file-server',
    ['File server', 'Serveur de fichiers'],
    'dev-tools',
    [
      'Agents fetch files from a server and put their results there.',
      'Les agents récupèrent des fichiers sur un serveur et y déposent leurs résultats.',
    ],
    {
      required: ['host', 'username', 'useTls'],
      properties: {
        host: { type: 'string', description: 'files.example.com' },
        port: { type: 'integer', default: 22 },
        transport: { type: 'string', default: 'sftp' },
        username: { type: 'string' },
        passphrase: { type: 'string' },
        useTls: { type: 'boolean' },
      },
    },
  ],
  [
    'calendar',
    ['Calendar', 'Agenda'],
    'productivity',
    [
      'Deadlines and meetings of the workspace appear in the calendars of the team.',
      'Les échéances et les réunions de l’espace de travail apparaissent dans les agendas de l’équipe.',
    ],
    {
      required: ['serverUrl', 'username', 'password'],
      properties: {
        serverUrl: { type: 'string', description: 'https://calendar.example.com/dav' },
        username: { type: 'string' },
        password: { type: 'string' },
      },
    },
  ],
  [
    'news-feeds',
    ['News feeds', 'Flux d’actualités'],
    'productivity',
    [
      'Agents follow the feeds that matter to a project and sum up what is new.',
      'Les agents suivent les flux utiles à un projet et résument les nouveautés.',
    ],
    {
      required: ['feedUrl'],
      properties: { feedUrl: { type: 'string' }, refreshMinutes: { type: ['null', 'integer'], default: 30 } },
    },
  ],
  [
    'status-page',
    ['Status page', 'Page d’état'],
    'automation',
    ['Shows outside the workspace which services run.', 'Montre à l’extérieur quels services fonctionnent.'],
  ],
  [
    'webhooks',
    'Webhooks',
    'automation',
    [
      'Tells other systems when a card moves, a review ends or a mission fails, so that their own work can begin.',
      'Prévient d’autres systèmes quand une carte bouge, qu’une revue se termine ou qu’une mission échoue, pour que leur travail commence.',
    ],
    {
      required: ['url', 'signingSecret'],
      properties: {
        url: { type: 'string' },
        signingSecret: { type: 'string' },
        retries: { type: 'integer', default: 3 },
        events: { type: 'array', default: ['card.moved', 'mission.failed'] },
      },
    },
  ],
  ['cloudflare', 'Cloudflare', 'dev-tools', ['Domains and certificates.', 'Domaines et certificats.']],
  ['figma', 'Figma', 'productivity', ['Designs beside their cards.', 'Les maquettes à côté de leurs cartes.']],
  ['gitlab', 'GitLab', 'dev-tools', ['Merge requests and pipelines.', 'Merge requests et pipelines.']],
  ['jira', 'Jira', 'productivity', ['Issues in both directions.', 'Les tickets dans les deux sens.']],
  ['notion', 'Notion', 'productivity', ['Pages as sources for agents.', 'Des pages comme sources pour les agents.']],
  ['sentry', 'Sentry', 'dev-tools', ['Errors become cards.', 'Les erreurs deviennent des cartes.']],
  ['slack', 'Slack', 'communication', ['Messages and approvals.', 'Messages et approbations.']],
  ['stripe', 'Stripe', 'automation', ['Payments and invoices.', 'Paiements et factures.']],
]

/**
 * Handed out in turn by position: github at 0 gets 1.4.0, discord at 1 gets 2.0.1, email at 2 gets
 * 1.0.3, and x at 3 begins again with 1.4.0. The remainder always lies inside the list as long as
 * it isn't empty.
 */
const VERSIONS = ['1.4.0', '2.0.1', '1.0.3']

/** What the platform offers to every workspace. */
export const pluginCatalog = (language: 'en' | 'fr' = 'en'): CatalogPlugin[] =>
  ENTRIES.map(([slug, name, category, description, configSchema], at) => ({
    slug,
    name: typeof name === 'string' ? name : pickIn(language)(name),
    category,
    description: pickIn(language)(description),
    version: VERSIONS[at % VERSIONS.length]!,
    ...(configSchema && { configSchema }),
  }))
