import { useEffect, useRef, useState } from 'react'
import { DelegationRequestError } from '../../../api/delegation.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { meaningOf, safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import type { TextKey } from '../../../core/texts.ts'
import { DELEGATION_REFRESH_EVENT } from '../../../shell/delegation/delegation-count.ts'

/** What came of the last decision. It shows as long as the person stays with what it was about. */
export interface Outcome {
  signature: string
  success?: string
  error?: string
  /** The project whose pilot has to go on. */
  pilotProjectId?: string
}

export interface Decision {
  /** The button that was pressed. */
  name: string
  send(): Promise<unknown>
  success: TextKey
  /** The project of a delivery, whose pilot may have to take the correction up. */
  projectId?: string
  /** The cloud has taken it. */
  onDone?(): void
  /** Goes on to what comes next, unless the person already has; gives its signature. */
  leave?(): string
  onFailed?(error: unknown): void
  /** Whether somebody else has seen to it meanwhile. */
  isOver?(): Promise<boolean>
}

const read = (answer: unknown) => (answer ?? {}) as { success?: unknown; status?: unknown }

/** How long people wait for an answer before they are told that there is none. */
const PATIENCE_MS = 30_000

/** The answer, or undefined when it takes too long. */
function inTime<Answer>(answer: Promise<Answer>) {
  const silence = new Promise<undefined>((done) => {
    const timer = setTimeout(done, PATIENCE_MS)
    const stop = () => clearTimeout(timer)
    answer.then(stop, stop)
  })
  return Promise.race([answer, silence])
}

type Pending = Readonly<Record<string, string>>
/** Outside of the hook, whose compiler can't read it. */
const without = (signature: string, { [signature]: _, ...others }: Pending): Pending => others

const tellOthers = () => void window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT))

/**
 * Sends decisions and says how they went. Each thing that is decided about has one on its way at most; people go on
 * with the others meanwhile.
 * @param signature The same as long as the person looks at the same thing.
 */
export function useDecisions(signature: string) {
  const t = useText()
  const { addNotification } = useNotifications()
  /** The pressed buttons, each by the signature of where it was pressed. */
  const [pending, setPending] = useState<Pending>({})
  const [outcome, setOutcome] = useState<Outcome | null>(null)
  const looksAt = useRef<string | null>(signature)
  useEffect(() => {
    looksAt.current = signature
    return () => {
      looksAt.current = null
    }
  }, [signature])

  /** Answers why it failed, which is said on the screen too. */
  const decide = async (decision: Decision): Promise<string | undefined> => {
    const { name, send, success, projectId, onDone, leave, onFailed, isOver } = decision
    if (pending[signature]) return undefined
    setPending((now) => ({ ...now, [signature]: name }))
    setOutcome(null)
    const isHere = () => looksAt.current === signature

    const succeed = ({ status }: ReturnType<typeof read>) => {
      const needsPilot = projectId !== undefined && status === 'pilot_required'
      onDone?.()
      return {
        success: t(needsPilot ? 'delegation.correctionPilotRequired' : success),
        ...(needsPilot && { pilotProjectId: projectId }),
      }
    }
    const complain = (error: string) => {
      // Whoever has gone on to something else must hear of it all the same.
      if (isHere()) setOutcome({ signature, error })
      else addNotification({ type: 'error', message: error })
      return error
    }
    const fail = async (failure: unknown) => {
      onFailed?.(failure)
      const isKept = failure instanceof DelegationRequestError && failure.decisionSaved
      const isTold = failure instanceof UserFacingError
      const mayBeOver = !isKept && (isTold || ['overtaken', 'gone'].includes(meaningOf(failure)))
      if (mayBeOver && isOver && (await lookBriefly(isOver()))) {
        // What it was about leaves the screen now, with all that stands beside it.
        const message = isTold ? failure.message : t('delegation.seenToMeanwhile')
        addNotification({ type: isTold ? 'error' : 'info', message })
        tellOthers()
        return message
      }
      return complain(safeErrorMessage(failure, t('delegation.requestError')))
    }

    const sent = send().then((answer) => {
      const { success: isDone, ...more } = read(answer)
      if (isDone === false) throw new UserFacingError(t('delegation.proposalFailed'))
      return more
    })
    let failed: string | undefined
    try {
      const answer = await inTime(sent)
      if (answer) {
        const said = succeed(answer)
        setOutcome({ signature: (isHere() && leave?.()) || signature, ...said })
      } else {
        // The cloud may have taken it, or still be at it: nothing is cut off, and the list tells what is so.
        failed = complain(t('delegation.noAnswer'))
        const arrive = (late: Awaited<typeof sent>) => {
          setOutcome((now) => (now?.signature === signature ? null : now))
          addNotification({ type: 'success', message: succeed(late).success })
        }
        void sent.then(arrive, fail).finally(tellOthers)
      }
      tellOthers()
    } catch (failure) {
      failed = await fail(failure)
    }
    setPending((now) => without(signature, now))
    return failed
  }

  return {
    decide,
    /** The button whose answer is on its way, among those of what the person looks at. */
    pending: pending[signature],
    say: (said: Omit<Outcome, 'signature'>) => setOutcome({ signature, ...said }),
    outcome: outcome?.signature === signature ? outcome : null,
  }
}

export type Decisions = ReturnType<typeof useDecisions>
