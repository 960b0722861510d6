/*
 * Handles how programs from outside get in: personal API tokens, the consent a person gives an MCP
 * client, and the connections that come of it. A pending request is shown, then approved or
 * denied; approval stores a connection, and both outcomes go through `answer`, which uses up the
 * request and builds the way back. Tokens belong to a person, connections to a workspace. Revoking
 * deletes neither: the row stays and carries `revokedAt`.
 */
import { randomBytes } from 'node:crypto'
import { API_TOKEN_SCOPES, type ApiTokenScope } from '../../renderer/api/api-tokens.ts'
import type { McpConnection, McpConsentRequest } from '../../renderer/api/mcp-access.ts'
import { accounts } from '../server/accounts.ts'
import { agentOfUser, agents } from '../agents/agents.ts'
import { answered, Refusal, requiredText, type Call, type Routes, type WorkspaceCall } from '../server/api.ts'
import { memberships, organizations, workspaces } from '../server/directory.ts'
import { fieldsOf, now, rowOf, rowsOf } from '../server/input.ts'
import {
  apiTokens,
  consentRequests,
  mcpConnections,
  type ApiTokenRow,
  type ConnectionRow,
} from '../people/outside-access.ts'
import { may } from '../server/rooms.ts'

const toToken = ({ userId: _, ...token }: ApiTokenRow) => token

const routes: Routes = (api, cloud) => {
  api.account.get('/api-tokens', ({ user }) =>
    apiTokens(cloud)
      .filter(({ userId }) => userId === user.id)
      .map(toToken),
  )
  api.account.post('/api-tokens', ({ user, body }) => {
    const name = requiredText(body, 'name', 'API_TOKEN_NAME_REQUIRED')
    // A body that names no scopes asks for all of them, and one without `expiresAt` sets no end.
    const { scopes = [...API_TOKEN_SCOPES], expiresAt = null } = fieldsOf<ApiTokenRow>(body, {
      scopes: 'texts',
      expiresAt: 'text?',
    })
    const isKnown = (scope: string) => API_TOKEN_SCOPES.includes(scope as ApiTokenScope)
    // Written as "not later than now" because an unreadable date parses to NaN, for which each
    // comparison is false; this way it is refused along with past ones.
    if (!scopes.every(isKnown) || (expiresAt && !(Date.parse(expiresAt) > Date.now())))
      throw new Refusal(400, 'INVALID_REQUEST_BODY', 'Unknown scope, or an end in the past.')
    const secret = `qtk_${randomBytes(24).toString('hex')}`
    // The row keeps only the first 12 characters, 'qtk_' and eight hex digits, by which a token
    // can be recognized in the list. The whole secret stands in this one reply and in no later
    // one.
    const row = { userId: user.id, name, scopes, expiresAt, tokenPrefix: secret.slice(0, 12), createdAt: now() }
    return { ...toToken(apiTokens(cloud).add(row)), secret }
  })
  api.account.delete('/api-tokens/:tokenId', ({ user, params }) => {
    const token = apiTokens(cloud).get(params['tokenId'] ?? '')
    if (token?.userId !== user.id) throw new Refusal(404, 'API_TOKEN_NOT_FOUND', 'There is no such token.')
    // Revoking twice keeps the first time.
    token.revokedAt ??= now()
  })

  const requestOf = ({ params }: Call) => {
    const request = consentRequests(cloud).get(params['requestId'] ?? '')
    if (!request) throw new Refusal(404, 'MCP_CONSENT_NOT_FOUND', 'There is no such request.')
    // Each step comes through here, so a page left open past the end is refused on approval as
    // well as on a reload.
    if (Date.parse(request.expiresAt) <= Date.now()) throw new Refusal(400, 'MCP_CONSENT_EXPIRED', 'It has expired.')
    return request
  }
  // The workspaces the person belongs to; a membership whose workspace is gone drops out.
  const placesOf = ({ user }: Call) =>
    memberships(cloud)
      .filter(({ userId }) => userId === user.id)
      .flatMap(({ workspaceId }) => workspaces(cloud).get(workspaceId) ?? [])
  const agentsIn = (workspaceId: string | undefined) =>
    agents(cloud).filter((agent) => agent.workspaceId === workspaceId && !agent.archivedAt)

  api.account.get('/auth/mcp/consent/:requestId', (call): McpConsentRequest => {
    const { clientName, scopes, expiresAt } = requestOf(call)
    const places = placesOf(call)
    const { workspaceId } = call.query
    // Without a `workspaceId` the first place is chosen. An id the person does not belong to
    // matches none and leaves the selection null.
    const selected = places.find(({ id }) => !workspaceId || id === workspaceId)
    // Decides whether the agents of the selected place are listed at all; approval asks for the
    // same right again before agents are lent.
    const canManageAgents = (id: string | undefined) => may(cloud, call.user.id, id, 'ai.configure')
    return {
      client: { name: clientName, redirectDomain: 'localhost' },
      scopes,
      expiresAt,
      workspaces: places.map(({ id, name, organizationId }) => ({
        id,
        name,
        organizationName: organizations(cloud).get(organizationId)?.name ?? '',
        canManageAgents: canManageAgents(id),
      })),
      selectedWorkspaceId: selected?.id ?? null,
      self: { id: call.user.id, name: call.user.name },
      agents: canManageAgents(selected?.id)
        ? agentsIn(selected?.id).map(({ userId, name, executionMode = 'cloud' }) => ({
            id: userId,
            name,
            executionMode,
          }))
        : [],
    }
  })

  /** Answers a request once, and leads back to the program that asked. */
  const answer = (call: Call, result: Record<string, string>) => {
    const { id, state } = requestOf(call)
    // Once it is removed, a second approval or denial finds no request and gets the 404.
    consentRequests(cloud).remove(id)
    // `state` goes back unchanged, as OAuth clients expect, so that the program can match the
    // reply to its request. Standing last, it cannot be replaced by the result.
    const query = new URLSearchParams({ ...result, state })
    return { redirectUrl: `http://${call.request.headers.host}/mcp-client/callback?${query}` }
  }
  api.account.post('/auth/mcp/consent/:requestId/approve', (call) => {
    const { clientName, scopes } = requestOf(call)
    const workspaceId = requiredText(call.body, 'workspaceId')
    const { identities = [] } = fieldsOf<ConnectionRow>(call.body, { identities: 'texts' })
    // Identities are user ids, the caller's own and those of agents. One's own needs no further
    // check; the others must be agents of the chosen workspace that are not archived.
    const others = identities.filter((id) => id !== call.user.id)
    const isOffered = (userId: string) => agentsIn(workspaceId).some((agent) => agent.userId === userId)
    // Asked again here because memberships and agents may have changed since the page was shown.
    // An empty choice is refused too.
    if (!identities.length || !placesOf(call).some(({ id }) => id === workspaceId) || !others.every(isOffered))
      throw new Refusal(400, 'MCP_SELECTION_CHANGED', 'Choose again.')
    // Whoever connects only as themselves does not need the right to configure agents.
    if (others.length && !may(cloud, call.user.id, workspaceId, 'ai.configure'))
      throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'Only who configures agents lends them.')
    const connection = { workspaceId, clientName, scopes, identities, authorId: call.user.id }
    mcpConnections(cloud).add({ ...connection, status: 'active', createdAt: now() })
    // A `code` tells the callback that access was given; a denial brings `error` in its place.
    return answer(call, { code: randomBytes(16).toString('hex') })
  })
  api.account.post('/auth/mcp/consent/:requestId/deny', (call) => answer(call, { error: 'access_denied' }))
  // Stands in for the program that asked.
  api.public.get('/mcp-client/callback', ({ response, query }) => {
    response.type('text').send(query['code'] ? 'The program has access now. You may close this page.' : 'Denied.')
    return answered
  })

  /** Those who manage the workspace see and end every connection; everybody else their own. */
  const isTheirs = ({ user, permissions }: WorkspaceCall, { authorId }: ConnectionRow) =>
    authorId === user.id || permissions.includes('workspace.update')
  api.workspace.get('/mcp-connections', 'workspace.read', (call) =>
    rowsOf(call, mcpConnections(cloud))
      .filter((row) => isTheirs(call, row))
      .map(({ workspaceId: _, clientName, authorId, identities, ...fields }): McpConnection => ({
        ...fields,
        client: { name: clientName },
        author: { name: accounts(cloud).get(authorId)?.name ?? '' },
        canRevoke: fields.status === 'active',
        identities: identities.map((id) => {
          // An agent is available while active and not archived, a person as long as the account
          // exists. 'self' means whoever made the connection, not whoever is looking at the list.
          const agent = agentOfUser(cloud, id)
          return {
            identityRef: id,
            kind: agent ? 'agent' : id === authorId ? 'self' : 'member',
            name: accounts(cloud).get(id)?.name ?? '',
            available: agent ? agent.status === 'active' && !agent.archivedAt : accounts(cloud).get(id) !== undefined,
          }
        }),
      })),
  )
  // Reading rights are enough at the door, because people may end their own connections;
  // `isTheirs` decides on the rest.
  api.workspace.delete('/mcp-connections/:connectionId', 'workspace.read', (call) => {
    const row = rowOf(call, mcpConnections(cloud), call.params['connectionId'], 'MCP_CONNECTION_NOT_FOUND')
    if (!isTheirs(call, row)) throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'Somebody else opened it.')
    // The row stays in the list, and with its status no longer 'active' it shows `canRevoke` as
    // false.
    Object.assign(row, { status: 'revoked', revokedAt: now() })
  })
}
export default routes
