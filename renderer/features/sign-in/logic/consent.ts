import { getMcpConsentRequest, type McpConsentRequest } from '../../../api/mcp-access.ts'
import { McpOAuthApiError } from '../../../api/errors.ts'
import { text, type Translate } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import type { TextKey } from '../../../core/texts.ts'

const SCOPES: Record<string, TextKey> = {
  'projects:read': 'mcpOAuth.scope.projectsRead',
  'pilotage:read': 'mcpOAuth.scope.pilotageRead',
  'projects:write': 'mcpOAuth.scope.projectsWrite',
  'pilotage:write': 'mcpOAuth.scope.pilotageWrite',
  offline_access: 'mcpOAuth.scope.offlineAccess',
}

/** What a program asks to do. A right that we have no words for is granted too, so it shows by its raw name. */
export function rightsIn(t: Translate, scopes: readonly string[]): string[] {
  const known = Object.keys(SCOPES).filter((scope) => scopes.includes(scope))
  const unknown = scopes.filter((scope) => !known.includes(scope))
  return [...known.map((scope) => t(SCOPES[scope]!)), ...unknown]
}

const statusOf = (error: unknown) => (error instanceof McpOAuthApiError ? error.status : undefined)

/** Reads a request that can still be answered. */
export async function loadConsent(requestId: string, workspaceId: string | undefined): Promise<McpConsentRequest> {
  const consent = await getMcpConsentRequest(requestId, workspaceId)
  if (Date.parse(consent.expiresAt) <= Date.now()) throw new McpOAuthApiError(text('mcpOAuth.error.expired'), 400)
  return consent
}

export function loadProblem(error: unknown): TextKey {
  const status = statusOf(error)
  if (status === 404) return 'mcpOAuth.error.invalidRequest'
  return status === 400 ? 'mcpOAuth.error.expired' : 'mcpOAuth.error.load'
}

export function approvalProblem(error: unknown): TextKey {
  const status = statusOf(error)
  if (status === 404) return 'mcpOAuth.error.invalidRequest'
  if (status === 403) return 'mcpOAuth.error.permission'
  return status === 400 ? 'mcpOAuth.error.selectionChanged' : 'mcpOAuth.error.approve'
}

export const denialProblem = (error: unknown): TextKey =>
  statusOf(error) === 404 ? 'mcpOAuth.error.invalidRequest' : 'mcpOAuth.error.deny'

/** Whether an answer came through of which nobody has heard: its request is gone then. */
export async function hasArrived(requestId: string, error: unknown) {
  if (statusOf(error) !== undefined) return false
  const isGone = getMcpConsentRequest(requestId).then(
    () => false,
    (refusal: unknown) => statusOf(refusal) === 404,
  )
  return (await lookBriefly(isGone)) === true
}

const RUN_HERE = new Set(['javascript:', 'data:', 'blob:', 'file:'])

/** Programs may name addresses of their own kind, but none that would run in this page or read this computer. */
export const leadsBack = (url: string) => URL.canParse(url) && !RUN_HERE.has(new URL(url).protocol)
