import { describe, expect, it } from 'vitest'
import { text } from '../core/i18n.ts'
import * as tokens from './api-tokens.ts'
import { McpOAuthApiError } from './errors.ts'
import * as github from './github.ts'
import * as mcp from './mcp-access.ts'
import * as plugins from './plugin-accounts.ts'
import { answer, AT, fakeCloud, proveRoutes, sent } from '../../tests/support/api-calls.ts'

const nothing = { gives: undefined }
const source = { mode: 'public', url: 'u' } as const
const repository = { name: 'r', private: true }

describe('each call', () => {
  proveRoutes([
    [
      'POST /api-tokens',
      () => tokens.createApiToken(' A ', undefined, null),
      'api.tokens.createTokenFailed',
      { body: { name: 'A' } },
    ],
    [
      'POST /api-tokens',
      () => tokens.createApiToken('A', ['chat:read'], 't'),
      'api.tokens.createTokenFailed',
      { body: { name: 'A', scopes: ['chat:read'], expiresAt: 't' } },
    ],
    ['GET /auth/mcp/consent/a%2F%2B?workspaceId=w', () => mcp.getMcpConsentRequest('a/+', 'w'), 'mcpOAuth.error.load'],
    [
      'POST /auth/mcp/consent/r/approve',
      () => mcp.approveMcpConsent('r', 'w', ['i']),
      'mcpOAuth.error.approve',
      { body: { workspaceId: 'w', identities: ['i'] } },
    ],
    ['POST /auth/mcp/consent/r/deny', () => mcp.denyMcpConsent('r'), 'mcpOAuth.error.deny', { body: {} }],
    [
      'DELETE {ws}/mcp-connections/a%2Fb',
      () => mcp.revokeMcpConnection(...AT, 'a/b'),
      'mcpConnections.error.revoke',
      nothing,
    ],
    [
      'POST {ws}/plugins/github/instruction-import/preview',
      () => github.previewGithubInstructionImport(...AT, source),
      'agent.instructions.import.previewError',
      { body: source },
    ],
    [
      'GET {ws}/projects/p/github/repositories?q=a&page=2&limit=8',
      () => github.listProjectGithubRepositories(...AT, 'p', { limit: 8, page: 2, q: ' a' }),
      'plugins.errors.fetchInstalled',
    ],
    [
      'PUT {ws}/projects/p/github/repository',
      () =>
        github.linkProjectGithubRepository(...AT, 'p', { id: 'r', fullName: 'a/r', visibility: 'private' } as never),
      'api.projects.updateError',
      { body: { repoId: 'r', fullName: 'a/r' } },
    ],
    [
      'POST {ws}/projects/p/github/repository',
      () => github.createProjectGithubRepository(...AT, 'p', repository),
      'github.create.error',
      { body: repository },
    ],
    [
      'PUT {ws}/plugins/discord/guilds/g',
      () => plugins.saveDiscordGuild(...AT, 'g', { active: true }),
      'discord.workspacePanel.saveError',
      { body: { active: true } },
    ],
    [
      'PUT {ws}/plugins/x/accounts/a',
      () => plugins.updateXAccount(...AT, 'a', { label: 'l' }),
      'x.workspacePanel.saveError',
      { body: { label: 'l' } },
    ],
    [
      'POST {ws}/plugins/email/accounts',
      () => plugins.createEmailAccount(...AT, { host: 'h' }),
      'email.workspaceStatus.saveError',
      { body: { host: 'h' } },
    ],
    [
      'PUT {ws}/plugins/email/accounts/a',
      () => plugins.updateEmailAccount(...AT, 'a', { label: 'l' }),
      'email.workspaceStatus.saveError',
      { body: { label: 'l' } },
    ],
  ])
})

describe('connecting an outside service', () => {
  fakeCloud()

  it('opens no page but GitHub, whatever the cloud says', async () => {
    const good = 'https://github.com/login/oauth?x=1'
    const bad = ['http://github.com/x', 'https://github.com.evil.test/x', 'https://github.com', undefined]
    answer({ body: { url: good } }, ...bad.map((url) => ({ body: { url } })))
    expect(await github.createGithubConnectSession(...AT)).toBe(good)
    for (const _ of bad)
      await expect(github.createProjectGithubConnectSession(...AT, 'p')).rejects.toThrow(
        text('github.workspacePanel.connectError'),
      )
    expect(sent[1]!.path).toMatch(/^\/orgs\/acme\/workspaces\/studio\/projects\/p\/github\/connect-session\?returnTo=/)
  })

  it('leads to the cloud that the main process talks to', async () => {
    window.quillon!.api.getBaseUrl = async () => 'https://cloud.test/'
    expect(await plugins.buildDiscordConnectUrl(...AT)).toMatch(
      /^https:\/\/cloud\.test\/orgs\/acme\/workspaces\/studio\/plugins\/discord\/connect\?returnTo=http/,
    )
  })

  it('tells the consent page why a request is refused', async () => {
    answer({ status: 404 })
    const refused = await mcp.revokeMcpConnection(...AT, 'c').catch((error: unknown) => error)
    expect(refused).toBeInstanceOf(McpOAuthApiError)
    expect(refused).toMatchObject({ status: 404 })
  })
})
