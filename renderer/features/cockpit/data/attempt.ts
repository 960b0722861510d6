/*
 * Reports how a request ended: a failure is shown and thrown on to the caller, a success is
 * announced if a notice was given, and refresh runs before the result is returned.
 */
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

/** Says what failed, and then rejects, so that typed text stays. What succeeded is read again. */
export function useAttempt(refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  // Takes a promise that is already running, so it can't start the work again.
  return async function attempt<Result>(
    work: Promise<Result>,
    fallback: TextKey,
    success?: Parameters<typeof addNotification>[0],
  ): Promise<Result> {
    let result: Result
    try {
      result = await work
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
      throw error
    }
    // Outside the try, so that an error thrown by refresh is not shown as a failed request.
    if (success) addNotification(success)
    refresh()
    return result
  }
}
