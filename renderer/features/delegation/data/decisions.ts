import { useEffect, useRef, useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'
import type { Selection } from './selection.ts'

/** What came of the last decision. It shows as long as the person stays with what it was about. */
export interface Outcome {
  signature: string
  success?: string
  error?: string
  /** The project whose pilot has to go on. */
  pilotProjectId?: string
}

export interface Decision {
  send(): Promise<unknown>
  success: TextKey
  /** The project of a delivery, whose pilot may have to take the correction up. */
  projectId?: string
  /** The cloud has taken it. */
  onDone?(): void
  /** Goes on to what comes next, unless the person already has; gives the selection's signature there. */
  leave?(): string
  onFailed?(error: unknown): void
}

const read = (answer: unknown) => (answer ?? {}) as { success?: unknown; status?: unknown }

/** Sends decisions, one at a time, and says how they went. */
export function useDecisions({ signature }: Selection) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isBusy, setBusy] = useState(false)
  const [outcome, setOutcome] = useState<Outcome | null>(null)
  const looksAt = useRef<string | null>(signature)
  useEffect(() => {
    looksAt.current = signature
    return () => {
      looksAt.current = null
    }
  }, [signature])

  const decide = async ({ send, success, projectId, onDone, leave, onFailed }: Decision) => {
    setBusy(true)
    setOutcome(null)
    try {
      const answer = read(await send())
      if (answer.success === false) throw new UserFacingError(t('delegation.proposalFailed'))
      const needsPilot = projectId !== undefined && answer.status === 'pilot_required'
      onDone?.()
      setOutcome({
        signature: (looksAt.current === signature && leave?.()) || signature,
        success: t(needsPilot ? 'delegation.correctionPilotRequired' : success),
        ...(needsPilot && { pilotProjectId: projectId }),
      })
      window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT))
    } catch (failure) {
      onFailed?.(failure)
      const error = safeErrorMessage(failure, t('delegation.requestError'))
      // Whoever has gone on to something else must hear of it all the same.
      if (looksAt.current === signature) setOutcome({ signature, error })
      else addNotification({ type: 'error', message: error })
    }
    setBusy(false)
  }

  return {
    isBusy,
    decide,
    say: setOutcome,
    outcome: outcome?.signature === signature ? outcome : null,
  }
}

export type Decisions = ReturnType<typeof useDecisions>
