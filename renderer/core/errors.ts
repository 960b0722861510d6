import { ERROR_CODE_MESSAGE_KEYS } from './error-codes.ts'
import { isOwnText, text } from './i18n.ts'
import type { TextKey } from './texts.ts'

/** Carries a message that is already translated and meant for the person. Its `cause` is the failure that it puts in words. */
export class UserFacingError extends Error {
  override readonly name = 'UserFacingError'
}

/** A cancelled call is no failure. */
export const isAbortError = (error: unknown) => (error as { name?: unknown } | null)?.name === 'AbortError'

/** What a failed call says of the record that it was meant for. Some refusals end by themselves. */
export function meaningOf(failure: unknown): 'overtaken' | 'gone' | 'refused' | 'unanswered' {
  const { status = 500, cause } = (failure ?? {}) as { status?: number; cause?: unknown }
  if (failure instanceof UserFacingError && cause !== undefined) return meaningOf(cause)
  if (status >= 500 || [401, 408, 429].includes(status)) return 'unanswered'
  return status === 409 ? 'overtaken' : status === 404 ? 'gone' : 'refused'
}

/** Whether a failure's words speak of a missing right: reading once more changes nothing. */
export const isAboutRights = (words: unknown) =>
  words === text('api.error.authorizationMissingPermission') || words === text('api.error.forbidden')

export const messageKeyOfCode = (code: unknown): TextKey | undefined =>
  typeof code === 'string' && Object.hasOwn(ERROR_CODE_MESSAGE_KEYS, code) ? ERROR_CODE_MESSAGE_KEYS[code] : undefined

const codeOf = (body: unknown) =>
  body !== null && typeof body === 'object' && !Array.isArray(body) ? (body as { code?: unknown }).code : undefined

function messageKeyOfStatus(status: number): TextKey | undefined {
  if (status === 401) return 'api.error.sessionExpired'
  if (status === 403) return 'api.error.forbidden'
  if (status === 413) return 'api.error.requestTooLarge'
  if (status === 429) return 'api.error.tooManyRequests'
  return status >= 500 ? 'api.error.serverError' : undefined
}

/** What to say about a refused call: its code decides, then its status, then the caller's own words. */
export function errorMessageFromBody(status: number, body: unknown, fallback: string): string {
  const key = messageKeyOfCode(codeOf(body)) ?? messageKeyOfStatus(status)
  return key ? text(key) : fallback
}

export const errorMessageFromResponse = async (response: Response, fallback: string) =>
  errorMessageFromBody(response.status, await response.json().catch(() => null), fallback)

/** What to say about a caught failure: its message when that is our own wording, else the caller's words. */
export function safeErrorMessage(error: unknown, fallback: string): string {
  const message = error instanceof Error ? error.message.trim() : ''
  if (!message) return fallback
  if (error instanceof UserFacingError) return message
  const key = messageKeyOfCode(message)
  if (key) return text(key)
  if (!isOwnText(message)) return fallback
  // "Access denied" alone leaves open what was not done, and its person may have gone on to something else.
  const { undone } = error as { undone?: string }
  // Some go on with "Try again", which would change nothing, and the French ones have no full stop.
  return undone && isAboutRights(message) ? `${undone.split(/\.(?: |$)/)[0]}. ${message}` : message
}
