import { useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { DraftSession, DraftState } from './session.ts'

interface ChoiceProps {
  question: string
  mine: string
  theirs: string
  onChoose(keepsMine: boolean): Promise<void>
}

/** Two texts, of which one stays. */
function Choice({ question, mine, theirs, onChoose }: ChoiceProps) {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const choose = async (keepsMine: boolean) => {
    setBusy(true)
    setError('')
    await onChoose(keepsMine).catch((failure: unknown) =>
      setError(safeErrorMessage(failure, t('mail.draftConflictError'))),
    )
    setBusy(false)
  }
  return (
    <Callout tone="warning" role="alert">
      <p>{question}</p>
      <div className="mt-2 flex flex-wrap gap-2">
        <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void choose(true)}>
          {mine}
        </Button>
        <Button size="sm" variant="ghost" disabled={isBusy} onClick={() => void choose(false)}>
          {theirs}
        </Button>
      </div>
      {error && <p className="mt-2 text-error">{error}</p>}
    </Callout>
  )
}

/** What stands between a draft and its save, each with a way on. */
export function DraftNotices({
  session,
  state,
  onGone,
}: {
  session: DraftSession
  state: DraftState
  onGone(keepsText: boolean): Promise<void>
}) {
  const t = useText()
  return (
    <>
      {state.isUnanswered && <Callout role="status">{t('mail.sendUnanswered')}</Callout>}
      {(state.isGone || state.isSentWithout) && (
        <Choice
          question={t(state.isGone ? 'mail.draftGone' : 'mail.draftSentWithout')}
          mine={t('mail.keepMyText')}
          theirs={t('mail.confirmDiscard')}
          onChoose={onGone}
        />
      )}
      {state.theirs && (
        <Choice
          question={t('mail.draftChanged')}
          mine={t('mail.keepMyText')}
          theirs={t('mail.takeTheirText')}
          onChoose={session.settleWithOthers}
        />
      )}
      {state.syncStatus === 'conflict' && !state.theirs && (
        <Choice
          question={t('mail.draftConflictQuestion')}
          mine={t('mail.keepQuillonVersion')}
          theirs={t('mail.useOutlookVersion')}
          onChoose={(keepsMine) => session.settleWithMailbox(keepsMine ? 'keepLocal' : 'useRemote')}
        />
      )}
      {state.error && !state.isLocked && (
        <Callout tone="error" role="alert">
          {state.error}
        </Callout>
      )}
    </>
  )
}
