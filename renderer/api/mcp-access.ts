import { errorMessageFromBody } from '../core/errors.ts'
import { text } from '../core/i18n.ts'
import type { TextKey } from '../core/texts.ts'
import { call, callJson, inWorkspace, path, query } from './client.ts'
import { McpOAuthApiError } from './errors.ts'

/** What an outside program asks the person to allow. */
export interface McpConsentRequest {
  client: { name: string; redirectDomain: string }
  scopes: string[]
  expiresAt: string
  workspaces: { id: string; name: string; organizationName: string; canManageAgents: boolean }[]
  selectedWorkspaceId: string | null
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
const failure = (fallback: TextKey) => ({
  refusal: (body: Record<string, unknown>, status: number) =>
    new McpOAuthApiError(errorMessageFromBody(status, body, text(fallback)), status),
})

export const getMcpConsentRequest = (requestId: string, workspaceId?: string) =>
  callJson<McpConsentRequest>(
    'GET',
    path`/auth/mcp/consent/${requestId}` + query({ workspaceId }),
    'mcpOAuth.error.load',
    failure('mcpOAuth.error.load'),
  )

/** Answers with the address that leads back to the program. */
export const approveMcpConsent = (requestId: string, workspaceId: string, identities: string[]) =>
  callJson<{ redirectUrl: string }>('POST', path`/auth/mcp/consent/${requestId}/approve`, 'mcpOAuth.error.approve', {
    json: { workspaceId, identities },
    ...failure('mcpOAuth.error.approve'),
  })

export const denyMcpConsent = (requestId: string) =>
  callJson<{ redirectUrl: string }>('POST', path`/auth/mcp/consent/${requestId}/deny`, 'mcpOAuth.error.deny', {
    json: {},
    ...failure('mcpOAuth.error.deny'),
  })

export const listMcpConnections = (org: string, ws: string) =>
  callJson<McpConnection[]>(
    'GET',
    inWorkspace(org, ws)`/mcp-connections`,
    'mcpConnections.error.load',
    failure('mcpConnections.error.load'),
  )

export const revokeMcpConnection = (org: string, ws: string, connectionId: string) =>
  call(
    'DELETE',
    inWorkspace(org, ws)`/mcp-connections/${connectionId}`,
    'mcpConnections.error.revoke',
    failure('mcpConnections.error.revoke'),
  )
