import { call, callJson, callList, given, path } from './client.ts'

export const API_TOKEN_SCOPES = [
  'projects:read',
  'projects:write',
  'pilotage:read',
  'pilotage:write',
  'notifications:read',
  'chat:read',
  'chat:write',
  'account:read',
  'account:write',
] as const
export type ApiTokenScope = (typeof API_TOKEN_SCOPES)[number]

/** A key with which an outside program acts for the person. */
export interface ApiToken {
  id: string
  name: string
  scopes: ApiTokenScope[]
  /** The beginning of the key, to recognise it by. */
  tokenPrefix: string
  /** None: it never expires. */
  expiresAt: string | null
  lastUsedAt?: string | null
  createdAt: string
  revokedAt?: string | null
}

export const listApiTokens = () =>
  callList<ApiToken>('GET', path`/api-tokens`, 'api.tokens.loadTokensFailed', { plain: { scopes: [] } })

/** The whole key comes only now. */
export const createApiToken = (name: string, scopes?: ApiTokenScope[], expiresAt?: string | null) =>
  callJson<ApiToken & { secret: string }>('POST', path`/api-tokens`, 'api.tokens.createTokenFailed', {
    json: { name: name.trim(), ...given({ scopes, expiresAt }) },
  })

export const revokeApiToken = (tokenId: string) =>
  call('DELETE', path`/api-tokens/${tokenId}`, 'api.tokens.revokeTokenFailed')
