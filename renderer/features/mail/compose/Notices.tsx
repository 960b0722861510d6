import { useEffect, useEffectEvent, useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { TextChoice } from '../../../ui/compare/TextChoice.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { editorJsonToMarkdown } from '../../../ui/markdown/editor-json.ts'
import { parseMailBodyDocument, shownBodyOf } from '../drafts/body.ts'
import type { DraftContent } from '../drafts/kept-draft.ts'
import { RECIPIENTS } from '../drafts/recipients.ts'
import type { DraftSession, DraftState } from '../drafts/session.ts'

/** Runs one answer to a question at a time. */
function useAnswer() {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const answer = async (work: () => Promise<void>) => {
    setBusy(true)
    setError('')
    await work().catch((failure: unknown) => setError(safeErrorMessage(failure, t('mail.draftConflictError'))))
    setBusy(false)
  }
  return { isBusy, error, answer }
}

interface QuestionProps {
  question: string
  yes: string
  no: string
  onYes(): Promise<void>
  onNo(): Promise<void>
  /** Nobody has to be asked. It stays a question where that fails. */
  isSure?: boolean
}

function Question({ question, yes, no, onYes, onNo, isSure = false }: QuestionProps) {
  const { isBusy, error, answer } = useAnswer()
  const answerItself = useEffectEvent(() => void answer(onYes))
  useEffect(() => {
    if (isSure) answerItself()
  }, [isSure])
  return (
    <Callout tone="warning" role="alert">
      <p>{question}</p>
      <div className="mt-2 flex flex-wrap gap-2">
        <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void answer(onYes)}>
          {yes}
        </Button>
        <Button size="sm" variant="ghost" disabled={isBusy} onClick={() => void answer(onNo)}>
          {no}
        </Button>
      </div>
      {error && <p className="mt-2 text-error">{error}</p>}
    </Callout>
  )
}

const wordsOf = (content: DraftContent) =>
  editorJsonToMarkdown(JSON.stringify(parseMailBodyDocument(shownBodyOf(content))))

/** Two texts of one mail, with its people and its subject: one of them stays. */
export function DraftChoice({ session, contest }: { session: DraftSession; contest: DraftState['contest'] }) {
  const t = useText()
  const { isBusy, answer } = useAnswer()
  if (!contest) return null
  const { mine, theirs } = contest
  return (
    <div className="py-3">
      <TextChoice
        title={t('mail.draftChanged')}
        texts={[
          ...RECIPIENTS.map((name) => ({
            label: t(`mail.${name}`),
            mine: mine[name].join(', '),
            theirs: theirs[name].join(', '),
            isPlain: true,
          })),
          { label: t('mail.subject'), mine: mine.subject, theirs: theirs.subject, isPlain: true },
          { mine: wordsOf(mine), theirs: wordsOf(theirs) },
        ]}
        isBusy={isBusy}
        onChoose={(keepsMine) => void answer(() => session.settleWithOthers(keepsMine))}
      >
        {/* Whoever pressed Send stands below a long text. */}
        <span ref={(part) => part?.closest('[role=group]')?.scrollIntoView({ block: 'nearest' })}>
          {t('mail.draftChangedHint')}
        </span>
      </TextChoice>
    </div>
  )
}

export const GONE = {
  deleted: { asks: 'mail.draftGone', tells: 'mail.draftMoved' },
  deletedOrSent: { asks: 'mail.draftGoneOrSent', tells: 'mail.draftMovedOrSent' },
} as const

interface Props {
  session: DraftSession
  state: DraftState
  /** The draft was deleted or sent elsewhere: its text goes on in a new one, or goes too. */
  onGone(keepsText: boolean): Promise<void>
  /** Shows the mailbox's version beside this one. */
  onCompare(): Promise<void>
}

/** What stands between a draft and its save, each with a way on. */
export function DraftNotices({ session, state, onGone, onCompare }: Props) {
  const t = useText()
  /** Two people have opened one answer, and the other has put it away: nothing of it was lost. */
  const isEmpty = state.isGone === 'deleted' && !session.bodyText().trim()
  return (
    <>
      {(state.isGone || state.isSentWithout) && (
        <Question
          question={t(state.isGone ? GONE[state.isGone].asks : 'mail.draftSentWithout')}
          // Words that are nowhere else wait for no answer.
          isSure={state.isGone !== false && (state.hasOwnWords || isEmpty)}
          yes={t('mail.keepMyText')}
          no={t('mail.confirmDiscard')}
          onYes={() => onGone(true)}
          onNo={() => onGone(false)}
        />
      )}
      {state.syncStatus === 'conflict' && !state.contest && (
        <Question
          question={t('mail.draftConflictQuestion')}
          yes={t('mail.keepQuillonVersion')}
          no={t('mail.useOutlookVersion')}
          onYes={session.keepOverMailbox}
          onNo={onCompare}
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
