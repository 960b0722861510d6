/*
 * Draws an open attention with the means to decide it, and a closed one with its outcome and a way
 * to reopen it. The attention comes in as a prop, and decisions go out through the shared state
 * object, whose isBusy(id) disables the controls while one is on its way. Whoever may edit gets
 * answer buttons and a form, while others see proposed answers as a plain list. The only state
 * kept here is whether the free-text form is unfolded.
 */
import { useEffect, useRef, useState, type ReactNode } from 'react'
import type { CardAttention } from '../../../api/card-activity.ts'
import { text, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useCardDetail } from '../../cards/public.ts'
import { AnswerForm, AttentionChoiceButton } from './AnswerForm.tsx'
import { buildAttentionQuestionView, canFixOnDesktop, parseBlockerFailure } from './item-texts.ts'
import { AttentionContextGuidance, AttentionFailureSummary, AttentionKindBadge } from './ItemTexts.tsx'
import type { CardAttentionState } from './use-attention.ts'

interface Props {
  attention: CardAttention
  state: CardAttentionState
  /** It is the one for which somebody came. */
  isWanted: boolean
}

/**
 * The visible caption is hidden from screen readers because the group already carries the same
 * words as its aria-label, and they would be read twice.
 */
const Choices = ({ label, children }: { label: string; children: ReactNode }) => (
  <div role="group" aria-label={label} className="grid gap-1.5">
    <p aria-hidden className="text-xs leading-4 font-semibold text-muted">
      {label}
    </p>
    {children}
  </div>
)

interface HeadProps extends Pick<CardAttention, 'kind'> {
  isBusy: boolean
  action: string
  onAction(): void
}

/**
 * The action button depends on can.edit and the spinner does not, so somebody who may only read
 * still sees that a decision is under way.
 */
function Head({ kind, isBusy, action, onAction }: HeadProps) {
  const { can } = useCardDetail()
  return (
    <div className="flex min-h-6 items-center gap-2">
      <AttentionKindBadge kind={kind} />
      {isBusy && <Spinner />}
      {can.edit && (
        <Button variant="ghost" size="sm" className="-my-1 ml-auto" disabled={isBusy} onClick={onAction}>
          {action}
        </Button>
      )}
    </div>
  )
}

/** The proposed answers, for whoever may only read them. */
const ProposedAnswers = ({ choices }: { choices: readonly string[] }) => (
  <ul className="grid list-disc gap-1 pl-5">
    {choices.map((choice) => (
      <li key={choice} className="wrap-anywhere">
        {choice}
      </li>
    ))}
  </ul>
)

interface AnswersProps extends Pick<Props, 'attention' | 'state'> {
  choices: readonly string[]
}

/**
 * With choices, the free-text form stays folded until "other" is pressed; without choices it
 * stands there at once, since there would be no other way to answer. The choice itself serves as
 * the React key, which works because the view builder drops answers that differ only in case.
 */
function AttentionAnswerForm({ attention, state, choices }: AnswersProps) {
  const t = useText()
  const [isOther, setOther] = useState(false)
  const isBusy = state.isBusy(attention.id)
  // Resolves to false when the update failed, after the hook has already shown the error. It
  // doesn't reject for that, so the choice buttons can drop the promise with void.
  const answer = (said: string) => state.resolve(attention, said)
  return (
    <>
      {choices.length > 0 && (
        <Choices label={t('card.attention.chooseAnswer')}>
          {choices.map((choice) => (
            <AttentionChoiceButton key={choice} isDisabled={isBusy} onClick={() => void answer(choice)}>
              {choice}
            </AttentionChoiceButton>
          ))}
          <AttentionChoiceButton isDisabled={isBusy} isPressed={isOther} onClick={() => setOther(!isOther)}>
            {t('card.attention.action.other')}
          </AttentionChoiceButton>
        </Choices>
      )}
      {(isOther || !choices.length) && (
        <AnswerForm
          attention={attention}
          label={t('card.attention.labelHumanAnswer')}
          placeholder={t('card.attention.placeholderQuestion')}
          submitLabel={t(state.endsWaiting.attention ? 'card.attention.answerRelaunch' : 'card.attention.answer')}
          isBusy={isBusy}
          onAnswer={answer}
        />
      )}
    </>
  )
}

/**
 * Each of these ways resolves the blocker and differs only in the note and in whether the agent
 * goes on. Retry sends a fixed note and lets it go on, "desktop" sends another and passes false so
 * that no run starts, and "other" unfolds a form for the person's own words.
 */
function BlockerActions({ attention, state }: Pick<Props, 'attention' | 'state'>) {
  const t = useText()
  const [isOther, setOther] = useState(false)
  const isBusy = state.isBusy(attention.id)
  // Null when the text doesn't have the form of a reported failure, and then the desktop button is
  // left out. A title such as 'Step "Build" failed: Local mission was stopped by the user.' gives
  // local_runner_stopped, which shows it.
  const failure = parseBlockerFailure(attention.title, attention.details)
  return (
    <>
      <Choices label={t('card.attention.chooseNext')}>
        <AttentionChoiceButton
          isFirst
          isDisabled={isBusy}
          onClick={() => void state.resolve(attention, text('card.attention.action.retryNote'))}
        >
          {t('card.attention.action.retry')}
        </AttentionChoiceButton>
        {canFixOnDesktop(failure) && (
          <AttentionChoiceButton
            isDisabled={isBusy}
            onClick={() => void state.resolve(attention, text('card.attention.action.desktopNote'), false)}
          >
            {t('card.attention.action.desktop')}
          </AttentionChoiceButton>
        )}
        <AttentionChoiceButton isDisabled={isBusy} isPressed={isOther} onClick={() => setOther(!isOther)}>
          {t('card.attention.action.other')}
        </AttentionChoiceButton>
      </Choices>
      {isOther && (
        <AnswerForm
          attention={attention}
          label={t('card.attention.labelHumanAnswer')}
          placeholder={t('card.attention.placeholderOther')}
          submitLabel={t(state.endsWaiting.attention ? 'card.attention.resolveRelaunch' : 'cockpit.mission.resolve')}
          isBusy={isBusy}
          onAnswer={(said) => state.resolve(attention, said)}
        />
      )}
    </>
  )
}

/** A question or a blocker with what this person can do about it. */
export function OpenAttentionCard({ attention, state, isWanted }: Props) {
  const t = useText()
  const { can, card } = useCardDetail()
  // The first assignee that is an agent; a card without one passes undefined to the summary.
  const agent = card.assignees.find(({ isAgent }) => isAgent)
  const frame = useRef<HTMLLIElement>(null)
  // Depends on isWanted alone, so the card scrolls when it appears as wanted or becomes so, and
  // not again when a refresh brings new data while somebody reads elsewhere.
  useEffect(() => {
    if (isWanted) frame.current?.scrollIntoView({ block: 'nearest' })
  }, [isWanted])
  const { id, kind, title, details } = attention
  const isQuestion = kind === 'question'
  // Only a question is searched for answers. "Which one?" followed by "1. red" and "2. blue"
  // becomes the choices Red and Blue with the list taken out of the text. A blocker keeps its
  // wording, so a numbered list in it stays readable.
  const view = isQuestion ? buildAttentionQuestionView(attention) : { title, details, choices: [] }
  const tint = isQuestion ? 'border-warning/28 bg-warning/6' : 'border-error/28 bg-error/6'
  return (
    <li
      ref={frame}
      className={`grid gap-3 rounded-lg border p-3 ${tint} ${isWanted ? 'outline-2 outline-offset-2 outline-accent' : ''}`}
    >
      <Head
        kind={kind}
        isBusy={state.isBusy(id)}
        action={t('cockpit.mission.dismiss')}
        onAction={() => void state.dismiss(attention)}
      />
      <AttentionFailureSummary title={view.title} details={view.details} agentUserId={agent?.userId} />
      <AttentionContextGuidance attention={attention} />
      {!can.edit && view.choices.length > 0 && <ProposedAnswers choices={view.choices} />}
      {can.edit && isQuestion && <AttentionAnswerForm attention={attention} state={state} choices={view.choices} />}
      {can.edit && !isQuestion && <BlockerActions attention={attention} state={state} />}
    </li>
  )
}

/**
 * Shows title and details as they were written, without parting numbered answers from them,
 * because there is nothing left to choose. The quote is left out when no resolution text was kept,
 * as after a blank answer, which is stored as null.
 */
export function AttentionHistoryCard({ attention, state }: Pick<Props, 'attention' | 'state'>) {
  const t = useText()
  const { id, kind, title, details, resolutionText } = attention
  return (
    <li className="grid gap-2 rounded-lg border border-line p-3">
      <Head
        kind={kind}
        isBusy={state.isBusy(id)}
        action={t('cockpit.mission.reopen')}
        onAction={() => void state.reopen(attention)}
      />
      <AttentionFailureSummary title={title} details={details} isClosed />
      {resolutionText && (
        <blockquote className="border-l-2 border-line-strong pl-2.5 wrap-anywhere whitespace-pre-wrap">
          {resolutionText}
        </blockquote>
      )}
    </li>
  )
}
