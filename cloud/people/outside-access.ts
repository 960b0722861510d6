import type { ApiToken } from '../../renderer/api/api-tokens.ts'
import type { McpConnection } from '../../renderer/api/mcp-access.ts'
import type { Cloud } from '../server/cloud.ts'

/** A personal key; the secret itself is told once and only its beginning kept. */
export interface ApiTokenRow extends ApiToken {
  userId: string
}

/** What an outside program asks for. */
export interface ConsentRow {
  id: string
  clientName: string
  scopes: string[]
  expiresAt: string
  /** Brings the program back to where it was. */
  state: string
}

export interface ConnectionRow extends Pick<
  McpConnection,
  'id' | 'status' | 'scopes' | 'createdAt' | 'lastUsedAt' | 'revokedAt'
> {
  workspaceId: string
  clientName: string
  authorId: string
  /** The members that the program may act as. */
  identities: string[]
}

export const apiTokens = (cloud: Cloud) => cloud.table<ApiTokenRow>('apiTokens')
export const consentRequests = (cloud: Cloud) => cloud.table<ConsentRow>('mcpConsentRequests')
export const mcpConnections = (cloud: Cloud) => cloud.table<ConnectionRow>('mcpConnections')
