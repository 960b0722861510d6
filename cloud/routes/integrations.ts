/*
 * Connects GitHub, Discord, X and email to a workspace without reaching those services:
 * connections, accounts, test results and import previews are made up here and kept in the
 * workspace's integration state. Handlers fetch that state, change it in place and mostly answer
 * with the service's fresh status. Connecting also installs the matching plugin. Discord and X
 * finish on a small page that reports to the window behind it, while GitHub turns connected in the
 * background after its address has been handed out. When an account is removed, the active choice
 * and the connected flag are worked out again from what is left.
 */
import type { PluginTestResult, DiscordGuildChannel } from '../../renderer/api/plugin-accounts.ts'
import { answered, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { bare, fieldsOf, now, rowsIn, rowsOf, textOf } from '../server/input.ts'
import { addMailbox, integrationsOf, repositories, statusOf, type Service } from '../people/integrations.ts'
import { keepPlugin } from '../people/plugins.ts'
import { projectOf, projects, toProject, type ProjectRow } from '../projects/projects.ts'

const CONFIGURE = 'plugin.configure'

/**
 * Handlers write straight to the objects this returns and make no separate call to save them, so
 * it must keep giving the stored objects and not copies.
 */
const servicesOf = ({ cloud, workspace }: WorkspaceCall) => integrationsOf(cloud, workspace.id)
/**
 * The type parameter ties the result to the service that is named, so each caller gets that
 * service's own status type.
 */
const status = <Name extends Service>({ cloud, workspace }: WorkspaceCall, service: Name) =>
  statusOf(cloud, workspace.id, service)

/** Whoever connects a service has its plugin installed with it. */
const install = ({ cloud, workspace, user }: WorkspaceCall, slug: Service) =>
  keepPlugin(cloud, { workspaceId: workspace.id, slug, userId: user.id })

/** One entry of a service's list, by the id that the address names. */
function entryOf<Entry>(entries: Entry[], test: (entry: Entry) => boolean): Entry {
  const entry = entries.find(test)
  // Throwing here lets callers use and change the entry without testing for undefined.
  if (!entry) throw new Refusal(404, 'CONNECTION_NOT_FOUND', 'There is no such connection.')
  return entry
}

/**
 * Serves both the plugin's route and the project's route, so a change here reaches both. A page
 * holds 30 rows unless the query names a limit, and only the rows are returned, without a total.
 */
function githubPages(call: WorkspaceCall) {
  const { q = '', page, limit } = call.query
  const found = rowsOf(call, repositories(call.cloud)).filter(({ fullName }) => fullName.includes(q.toLowerCase()))
  return { data: rowsIn(found, page, limit ?? 30).rows.map(bare) }
}

/** Nobody signs in at GitHub from here: a moment later the connection is simply there. */
function startConnection(call: WorkspaceCall) {
  const { github } = servicesOf(call)
  // The task is not awaited: the caller gets the address at once, and a status request made before
  // the pause is over still shows the old state.
  call.cloud.play(async () => {
    await call.cloud.pause(3)
    install(call, 'github')
    // Nothing is awaited between the install and this assignment, so no request can see the plugin
    // installed with the connection half filled in.
    Object.assign(github, {
      workspaceConnected: true,
      authMode: 'app',
      installationAccountLogin: 'acme',
      installationAccountType: 'Organization',
      connectedAt: now(),
      repositoryCreationAvailable: true,
    })
  })
  // URLSearchParams encodes returnTo, so a question mark or ampersand inside it does not split
  // into further parameters.
  const asked = new URLSearchParams({ client_id: 'quillon-local', redirect_uri: call.query['returnTo'] ?? '' })
  return { url: `https://github.com/login/oauth/authorize?${asked}` }
}

/** The page at the end of a sign-in elsewhere: it tells the window that opened it, and closes. */
function finishConnection({ response, cloud }: WorkspaceCall, type: string, more: object = {}) {
  // The extra fields are spread last and sit beside type and ok, as guildId does for Discord.
  const message = JSON.stringify({ type, ok: true, ...more })
  // The second argument of postMessage names the web app's origin, so the browser delivers the
  // message only to a window of that origin. The optional call covers a page that was opened
  // without an opener.
  response
    .type('html')
    .send(`<script>opener?.postMessage(${message}, ${JSON.stringify(cloud.webUrl)}); close()</script>Connected.`)
  // The response has already been sent by hand, so the handler returns this marker and not a body.
  return answered
}

/**
 * Linking, creating and unlinking all end here; null takes the repository off the project.
 */
const withRepository = (call: WorkspaceCall, project: ProjectRow, githubRepoFullName: string | null) =>
  toProject(call.cloud, projects(call.cloud).change(project.id, { githubRepoFullName }), call.user.id)

/**
 * One fixed list answers for every server, whichever guildId the address names.
 */
const CHANNELS: DiscordGuildChannel[] = [
  { id: 'channel-news', name: 'news', type: 'announcement', topic: 'Releases', isDefault: true },
  { id: 'channel-general', name: 'general', type: 'text', topic: null },
  { id: 'channel-support', name: 'support', type: 'text', topic: 'Questions' },
]

/**
 * The stored needsAttention flag alone decides the result. A failed test is a normal answer with
 * ok set to false and not a thrown refusal, so the caller can show its code and text.
 */
const tested = async (call: WorkspaceCall, needsAttention: boolean): Promise<PluginTestResult> => {
  await call.cloud.pause(0.6)
  return needsAttention
    ? { ok: false, code: 'PLUGIN_NEEDS_RECONNECT', error: 'The account must be connected again.' }
    : { ok: true }
}

const routes: Routes = (api) => {
  api.workspace.post('/plugins/github/connect-session', 'plugin.install', startConnection)
  api.workspace.get('/plugins/github/status', 'plugin.read', (call) => status(call, 'github'))
  api.workspace.get('/plugins/github/repositories', 'plugin.read', githubPages)
  api.workspace.post('/plugins/github/instruction-import/preview', 'plugin.use', async (call) => {
    const { mode, repository, url } = call.body
    await call.cloud.pause(0.8)
    // Mode public reads the url field, and any other mode reads repository. A value in the wrong
    // field therefore counts as missing and ends in the 400.
    const name = textOf(mode === 'public' ? url : repository)
    if (!name) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A repository is required.')
    // The prefix is cut so that a full address and a short name give the same form, owner and
    // name. The items are the same for each repository.
    return {
      repository: name.replace('https://github.com/', ''),
      ref: 'main',
      items: [
        { kind: 'rule', path: 'AGENTS.md', name: 'Tests', content: 'Run the tests before you finish.' },
        { kind: 'rule', path: 'docs/AGENTS.md', name: 'Pictures', content: 'Keep pictures below 200 kB.' },
        {
          kind: 'skill',
          path: '.agents/skills/release-notes.md',
          name: 'Release notes',
          slug: 'release-notes',
          description: 'Writes what changed since the last version.',
          content: 'Read the merged pull requests and group them.',
        },
        {
          kind: 'skill',
          path: '.agents/skills/commit-messages.md',
          name: 'Commit messages',
          slug: 'commit-messages',
          description: 'Says what a change is for.',
          content: 'One sentence in the imperative, then the reason where it is not plain.',
        },
      ],
      warnings: [],
      truncated: false,
    }
  })

  api.workspace.post('/projects/:projectId/github/connect-session', 'plugin.install', startConnection)
  api.workspace.get('/projects/:projectId/github/status', 'project.read', (call) => {
    const { githubRepoFullName: fullName } = projectOf(call)
    const repository = rowsOf(call, repositories(call.cloud)).find((row) => row.fullName === fullName)
    // A linked repository that is missing from the workspace's list is still shown, with its full
    // name as the id and repoAccessible false. Without a link, repo is null and spreading the null
    // fullName adds no repoAccessible key at all.
    return {
      ...servicesOf(call).github,
      repo: fullName ? { id: repository?.id ?? fullName, fullName } : null,
      ...(fullName && { repoAccessible: Boolean(repository) }),
    }
  })
  api.workspace.get('/projects/:projectId/github/repositories', 'project.read', githubPages)
  api.workspace.put('/projects/:projectId/github/repository', 'project.update', (call) =>
    withRepository(call, projectOf(call), requiredText(call.body, 'fullName')),
  )
  api.workspace.post('/projects/:projectId/github/repository', 'project.update', (call) => {
    const { cloud, workspace, body } = call
    // The project is looked up and the name checked before the repository is added, so a failure
    // in either leaves no repository behind.
    const project = projectOf(call)
    const fullName = `acme/${requiredText(body, 'name')}`
    if (rowsOf(call, repositories(cloud)).some((row) => row.fullName === fullName))
      throw new Refusal(409, 'GITHUB_REPOSITORY_NAME_UNAVAILABLE', 'This name is taken.')
    // The workspace id is stored with the row but taken out of the reply. A repository is private
    // unless the body says private: false outright; leaving the field out gives a private one.
    const { workspaceId: _, ...repository } = repositories(cloud).add({
      workspaceId: workspace.id,
      fullName,
      description: textOf(body['description']),
      visibility: body['private'] === false ? 'public' : 'private',
      cloneUrl: `https://github.com/${fullName}.git`,
    })
    // The new repository is linked to the project in the same request, and the reply carries both.
    return { project: withRepository(call, project, fullName), repository }
  })
  api.workspace.delete('/projects/:projectId/github/repository', 'project.update', (call) =>
    withRepository(call, projectOf(call), null),
  )

  api.visit('/plugins/discord/connect', 'plugin.install', (call) => {
    install(call, 'discord')
    const { discord } = servicesOf(call)
    const guildId = `guild-${discord.guilds.length + 1}`
    const guildName = `Server ${discord.guilds.length + 1}`
    discord.guilds.push({
      guildId,
      guildName,
      connectedAt: now(),
      connectedDiscordUsername: call.user.email.split('@')[0]!,
      needsAttention: false,
    })
    // The first server becomes the active one. Later ones leave the choice alone: with guild-1
    // active, connecting guild-2 keeps guild-1.
    Object.assign(discord, { workspaceConnected: true, activeGuildId: discord.activeGuildId ?? guildId })
    return finishConnection(call, 'discord-connect-complete', { guildId })
  })
  api.visit('/plugins/x/connect', 'plugin.install', (call) => {
    install(call, 'x')
    const { x } = servicesOf(call)
    const username = `acme${x.accounts.length + 1}`
    const accountId = `x-${username}`
    x.accounts.push({ accountId, username, label: username, needsAttention: false, connectedAt: now() })
    // As with Discord, only the first account becomes active by itself.
    Object.assign(x, { configured: true, activeAccountId: x.activeAccountId ?? accountId })
    return finishConnection(call, 'x-connect-complete')
  })

  api.workspace.get('/plugins/discord/status', 'plugin.read', (call) => status(call, 'discord'))
  api.workspace.get('/plugins/discord/guilds/:guildId/channels', 'plugin.read', () => CHANNELS)
  api.workspace.put('/plugins/discord/guilds/:guildId', CONFIGURE, (call) => {
    const { discord } = servicesOf(call)
    const guild = entryOf(discord.guilds, ({ guildId }) => guildId === call.params['guildId'])
    // Only true has an effect. Sending false does not switch the server off, because another one
    // is made active instead.
    if (call.body['active'] === true) discord.activeGuildId = guild.guildId
    Object.assign(guild, fieldsOf<typeof guild>(call.body, { defaultChannelId: 'text?' }))
    return status(call, 'discord')
  })
  api.workspace.delete('/plugins/discord/guilds/:guildId', CONFIGURE, (call) => {
    const { discord } = servicesOf(call)
    // An unknown id removes nothing and still gets the status, so deleting twice is no error.
    discord.guilds = discord.guilds.filter(({ guildId }) => guildId !== call.params['guildId'])
    // With servers A, B and C and A active, removing A makes B active, while removing B leaves A.
    // Removing the last one gives null. This has to follow the filter, or A could be chosen again.
    if (discord.activeGuildId === call.params['guildId']) discord.activeGuildId = discord.guilds[0]?.guildId ?? null
    discord.workspaceConnected = discord.guilds.length > 0
    return status(call, 'discord')
  })

  // Finds the account that the path names; the routes that test or change one get a 404 from it
  // when there is none.
  const xAccount = (call: WorkspaceCall) =>
    entryOf(servicesOf(call).x.accounts, ({ accountId }) => accountId === call.params['accountId'])
  api.workspace.get('/plugins/x/status', 'plugin.read', (call) => status(call, 'x'))
  api.workspace.post('/plugins/x/accounts/:accountId/test', CONFIGURE, (call) =>
    tested(call, xAccount(call).needsAttention),
  )
  api.workspace.put('/plugins/x/accounts/:accountId', CONFIGURE, (call) => {
    const account = xAccount(call)
    if (call.body['active'] === true) servicesOf(call).x.activeAccountId = account.accountId
    Object.assign(account, fieldsOf<typeof account>(call.body, { label: 'text' }))
    return status(call, 'x')
  })
  api.workspace.delete('/plugins/x/accounts/:accountId', CONFIGURE, (call) => {
    const { x } = servicesOf(call)
    x.accounts = x.accounts.filter(({ accountId }) => accountId !== call.params['accountId'])
    // The same succession as for Discord servers: the first account left takes over only if the
    // active one was removed.
    if (x.activeAccountId === call.params['accountId']) x.activeAccountId = x.accounts[0]?.accountId ?? null
    x.configured = x.accounts.length > 0
    return status(call, 'x')
  })
  api.workspace.post('/plugins/x/publications/:publicationId/retry', 'plugin.use', async (call) => {
    // Looked up before the pause, so an unknown id is refused at once.
    const publication = entryOf(servicesOf(call).x.recentPublications, ({ id }) => id === call.params['publicationId'])
    await call.cloud.pause(0.8)
    // Object.assign changes the stored publication and returns that same object, so the reply and
    // later status requests agree. The result is published whatever its status was before.
    return Object.assign(publication, { status: 'published', error: null, publishedAt: now() })
  })

  const emailAccount = (call: WorkspaceCall) =>
    entryOf(servicesOf(call).email.accounts, ({ accountId }) => accountId === call.params['accountId'])
  api.workspace.get('/plugins/email/status', 'plugin.read', (call) => status(call, 'email'))
  api.workspace.post('/plugins/email/accounts', CONFIGURE, (call) => {
    // The mailbox comes first: if adding it throws, the plugin is not installed.
    addMailbox(call.cloud, call.workspace.id, call.body)
    install(call, 'email')
    return status(call, 'email')
  })
  api.workspace.put('/plugins/email/accounts/:accountId', CONFIGURE, (call) => {
    const account = emailAccount(call)
    Object.assign(account, fieldsOf<typeof account>(call.body, { label: 'text?' }))
    return status(call, 'email')
  })
  api.workspace.post('/plugins/email/accounts/:accountId/test', CONFIGURE, (call) =>
    tested(call, emailAccount(call).needsAttention),
  )
  api.workspace.delete('/plugins/email/accounts/:accountId', CONFIGURE, (call) => {
    const { email } = servicesOf(call)
    email.accounts = email.accounts.filter(({ accountId }) => accountId !== call.params['accountId'])
    // There is no separate active choice for mail. After a removal the sender is the first mailbox
    // left, or null when none is.
    email.senderEmail = email.accounts[0]?.email ?? null
    email.configured = email.accounts.length > 0
    return status(call, 'email')
  })
}
export default routes
