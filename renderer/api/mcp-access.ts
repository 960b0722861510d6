/*
 * Fetches what an outside program asks for, approves or denies it, and lists or revokes the
 * connections of a workspace. The consent calls have addresses outside any workspace, while the
 * connection calls lie below one. All five pass WITH_STATUS, so a refusal becomes an
 * McpOAuthApiError that carries the status beside the message.
 */
import { call, callJson, callList, type CallOptions, workspaceApiPath, path, query } from './client.ts'
import { McpOAuthApiError } from './errors.ts'

/** What an outside program asks the person to allow. */
export interface McpConsentRequest {
  client: { name: string; redirectDomain: string }
  scopes: string[]
  expiresAt: string
  workspaces: { id: string; name: string; organizationName: string; canManageAgents: boolean }[]
  selectedWorkspaceId: string | null
  /**
   * May be missing, and nothing fills it in, unlike agents, so test it before use.
   */
  self?: { id: string; name: string }
  agents: { id: string; name: string; executionMode: string }[]
}

/** An outside program with access to the workspace. */
export interface McpConnection {
  id: string
  client: { name: string }
  status: string
  author: { name: string }
  canRevoke: boolean
  identities: { identityRef: string; kind: string; name: string; available: boolean }[]
  scopes: string[]
  createdAt: string
  lastUsedAt?: string | null
  revokedAt?: string | null
}

/** The consent page tells an expired request, a changed choice and a missing right apart by the status. */
const WITH_STATUS: CallOptions = { refusal: (_, status, message) => new McpOAuthApiError(message, status) }

/**
 * Without a workspaceId the address has no query.
 */
export const getMcpConsentRequest = (requestId: string, workspaceId?: string) =>
  callJson<McpConsentRequest>(
    'GET',
    path`/auth/mcp/consent/${requestId}` + query({ workspaceId }),
    'mcpOAuth.error.load',
    { ...WITH_STATUS, lists: ['scopes', 'workspaces'], plain: { agents: [] } },
  )

/** Answers with the address that leads back to the program. */
export const approveMcpConsent = (requestId: string, workspaceId: string, identities: string[]) =>
  callJson<{ redirectUrl: string }>('POST', path`/auth/mcp/consent/${requestId}/approve`, 'mcpOAuth.error.approve', {
    json: { workspaceId, identities },
    ...WITH_STATUS,
  })

/**
 * Denying also answers with a redirectUrl, so the caller can lead the person back to the program
 * as after an approval.
 */
export const denyMcpConsent = (requestId: string) =>
  callJson<{ redirectUrl: string }>('POST', path`/auth/mcp/consent/${requestId}/deny`, 'mcpOAuth.error.deny', {
    json: {},
    ...WITH_STATUS,
  })

/**
 * Missing names become empty texts and missing lists become empty ones; status and canRevoke are
 * not filled in.
 */
export const listMcpConnections = (org: string, ws: string) =>
  callList<McpConnection>('GET', workspaceApiPath(org, ws)`/mcp-connections`, 'mcpConnections.error.load', {
    ...WITH_STATUS,
    plain: { client: { name: '' }, author: { name: '' }, identities: [], scopes: [] },
  })

export const revokeMcpConnection = (org: string, ws: string, connectionId: string) =>
  call(
    'DELETE',
    workspaceApiPath(org, ws)`/mcp-connections/${connectionId}`,
    'mcpConnections.error.revoke',
    WITH_STATUS,
  )
