/*
 * Asks for a new token for one agent and returns it to the caller, keeping only the running flag
 * in state.
 */
import { useState } from 'react'
import { regenerateAgentToken, type Agent } from '../../../api/agents.ts'
import { useOptionalNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

/** Issues a token and says how it went. Whoever asks keeps it, and only there: nothing else can show it again. */
export function useNewToken(orgSlug: string, wsSlug: string) {
  const t = useText()
  const notifications = useOptionalNotifications()
  const [isRunning, setRunning] = useState(false)
  const issue = async ({ id }: Pick<Agent, 'id'>): Promise<string | null> => {
    setRunning(true)
    // Stays null when the request fails, so null tells the caller of a failure: the error is
    // caught and reported here, not thrown on.
    let token: string | null = null
    try {
      token = (await regenerateAgentToken(orgSlug, wsSlug, id)).token
      notifications?.addNotification({ type: 'success', message: t('agent.notification.tokenRegenerated') })
    } catch (error) {
      const message = safeErrorMessage(error, t('agent.error.tokenRegenerateFailed'))
      notifications?.addNotification({ type: 'error', message })
    }
    // Reached after success and failure alike, because the catch above ends the error.
    setRunning(false)
    return token
  }
  return { isRunning, issue }
}
