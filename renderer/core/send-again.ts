import { isAbortError, UserFacingError } from './errors.ts'

/** Nobody has seen a change and undone it this soon, and a card's steps are mended no later (`saveWithSteps`). */
const SOON_MS = 2_000

/**
 * Whether a call that was begun then got no answer, and is to be sent again at once. Not after a long wait, or when the
 * computer has slept: others may have gone on by then, and it would undo what they did.
 */
export function isLost(failure: unknown, began: number): boolean {
  const { status, cause } = (failure ?? {}) as { status?: number; cause?: unknown }
  if (failure instanceof UserFacingError && cause !== undefined) return isLost(cause, began)
  return status === undefined && !isAbortError(failure) && Date.now() - began <= SOON_MS
}

/**
 * For what leaves all as it is when it is done twice, and of which nobody else is told: a call whose answer got lost is
 * sent once more.
 */
export async function sendAgainIfLost<Answer>(send: () => Promise<Answer>): Promise<Answer> {
  const began = Date.now()
  try {
    return await send()
  } catch (failure) {
    if (!isLost(failure, began)) throw failure
    return send()
  }
}
