/*
 * Holds the rules for API tokens and the query that loads them. The pure functions work out expiry
 * and scope choices; `useApiTokens` feeds the section and the revoke panel with one cached list.
 */
import { useQuery } from '@tanstack/react-query'
import { API_TOKEN_SCOPES, listApiTokens, type ApiToken, type ApiTokenScope } from '../../../api/api-tokens.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { newestIn } from '../../../ui/forms/change-once.ts'

/**
 * The Record makes the compiler ask for a label whenever a scope is added.
 */
export const API_TOKEN_SCOPE_LABEL_KEYS: Record<ApiTokenScope, TextKey> = {
  'projects:read': 'settings.tokenScope.projectsRead',
  'projects:write': 'settings.tokenScope.projectsWrite',
  'pilotage:read': 'settings.tokenScope.pilotageRead',
  'pilotage:write': 'settings.tokenScope.pilotageWrite',
  'notifications:read': 'settings.tokenScope.notificationsRead',
  'chat:read': 'settings.tokenScope.chatRead',
  'chat:write': 'settings.tokenScope.chatWrite',
  'account:read': 'settings.tokenScope.accountRead',
  'account:write': 'settings.tokenScope.accountWrite',
}
export const API_TOKEN_DEFAULT_SCOPES: readonly ApiTokenScope[] = ['projects:read', 'pilotage:read']

/** In days. */
export const API_TOKEN_EXPIRY_CHOICES = ['30', '90', '365', 'never'] as const
export type ApiTokenExpiry = (typeof API_TOKEN_EXPIRY_CHOICES)[number]

/** Whole days of the calendar from now; null never expires. */
export function apiTokenExpiresAt(choice: ApiTokenExpiry, now = new Date()): string | null {
  if (choice === 'never') return null
  // A copy, because `setUTCDate` changes the date it is called on.
  const end = new Date(now)
  // A day beyond the month's end rolls into the next one. Counting in UTC keeps the time of day,
  // whatever a clock change does locally.
  end.setUTCDate(end.getUTCDate() + Number(choice))
  return end.toISOString()
}

/**
 * The null check comes first, so a token without an end never reaches the parser.
 */
export const isApiTokenExpired = ({ expiresAt }: Pick<ApiToken, 'expiresAt'>, now = Date.now()) =>
  expiresAt !== null && Date.parse(expiresAt) <= now

/** In the order of the list, however they were ticked. */
export const toggleScope = (chosen: readonly ApiTokenScope[], scope: ApiTokenScope) =>
  API_TOKEN_SCOPES.filter((one) => (one === scope ? !chosen.includes(one) : chosen.includes(one)))

/**
 * Shared by the query and the live list, so both work on the same cache entry.
 */
const KEY = ['api-tokens']

/** The person's tokens that still work or have only expired. */
export function useApiTokens() {
  // Revoked tokens stay in this cached list; they are filtered out only in `tokens` below, which
  // is undefined until the first load.
  const list = useLiveList<ApiToken[]>(KEY)
  const { data, error, refetch, isFetching } = useQuery({
    queryKey: KEY,
    queryFn: listApiTokens,
    refetchOnMount: 'always',
  })
  return {
    tokens: data?.filter(({ revokedAt }) => !revokedAt),
    error,
    isFetching,
    retry: refetch,
    list,
    /** What the cloud has by now, on the screen too. */
    read: newestIn(list, listApiTokens),
  }
}
