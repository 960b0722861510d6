/*
 * Shows the questions of the latest round, collects the answers and offers another round or the
 * roadmap. Rounds, readiness and answers come from the parent, and an edit sends back a whole new
 * answers object. Readiness and the number of rounds decide which button stands out and which
 * waiting text is shown. The step's own state is the set of questions whose comment is open.
 */
import { ListChecks, Sparkles } from 'lucide-react'
import { useState } from 'react'
import type { ReadinessAssessment, RefinementRound, RefiningAnswers } from '../../../../api/refining.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { RefiningQuestionCard } from '../../../../ui/refining/RefiningQuestionCard.tsx'
import { RefiningReadiness } from '../../../../ui/refining/RefiningReadiness.tsx'
import { StepFrame } from '../StepFrame.tsx'
import { PreviousRoundsList } from './PreviousRoundsList.tsx'

interface Props {
  rounds: readonly RefinementRound[]
  currentReadiness: ReadinessAssessment | null
  recommendedRounds: number
  /**
   * Answers by question id; a comment lies beside its answer under the id plus `_comment`, so 'q1'
   * goes with 'q1_comment'.
   */
  answers: RefiningAnswers
  onChange(answers: RefiningAnswers): void
  onContinue(): unknown
  onForceGenerate(): unknown
  onBack(): unknown
  onSkip(): void
  loading: boolean
}

/**
 * Gives the ending of the text keys for the waiting screen, so a new value needs a title and a
 * subtitle of its own. No rounds means 'Preparing', even when the second argument is true.
 */
const waitingOf = (rounds: number, isNearlyReady: boolean) =>
  rounds === 0 ? 'Preparing' : isNearlyReady ? 'Generating' : 'Digging'

/** The AI asks until it knows enough; the person decides when that is. */
export function WizardRefiningStep({ rounds, currentReadiness, recommendedRounds, answers, onChange, ...rest }: Props) {
  const { loading } = rest
  const t = useText()
  const [openComments, setOpenComments] = useState<ReadonlySet<string>>(new Set())
  // The last round is the open one; before the first there are no questions.
  const questions = rounds.at(-1)?.questions ?? []
  const readiness = currentReadiness?.readiness
  const hasEnoughRounds = rounds.length >= recommendedRounds
  // True when the AI is ready, when the recommended rounds are reached, or when the latest round
  // asks nothing. Before the first round the length check keeps the empty list from counting as
  // that last case.
  const canGenerate = readiness === 'ready' || hasEnoughRounds || (rounds.length > 0 && !questions.length)
  // Looser than `canGenerate`: after 2 of 3 rounds, with questions open and 'almost_ready', the
  // waiting text is 'Generating' while more refining stays the primary button.
  const waiting = waitingOf(rounds.length, readiness === 'ready' || readiness === 'almost_ready' || hasEnoughRounds)

  const toggle = (id: string) => {
    // A copy, since React skips a state it already holds. `delete` returns false for an id that
    // isn't there, which is then added.
    const next = new Set(openComments)
    if (!next.delete(id)) next.add(id)
    setOpenComments(next)
  }
  const more = (variant: 'primary' | 'secondary') => (
    <Button variant={variant} disabled={loading} onClick={rest.onContinue}>
      <Sparkles size={16} aria-hidden />
      {t('wizard.continueRefining')}
    </Button>
  )
  return (
    <StepFrame
      title={t('wizard.refiningTitle')}
      description={`${t('wizard.refiningDescription')} ${t('wizard.refiningSkipHint')}`}
      waiting={
        loading
          ? { title: t(`wizard.refiningLoadingTitle${waiting}`), text: t(`wizard.refiningLoadingSubtitle${waiting}`) }
          : null
      }
      ways={
        <>
          <Button variant="ghost" className="-ml-4" disabled={loading} onClick={rest.onBack}>
            {t('common.back')}
          </Button>
          <Button variant="ghost" disabled={loading} onClick={rest.onSkip}>
            {t('wizard.switchToManualShort')}
          </Button>
        </>
      }
      actions={
        canGenerate ? (
          <>
            {more('secondary')}
            <Button disabled={loading} onClick={rest.onForceGenerate}>
              <ListChecks size={16} aria-hidden />
              {t('wizard.generateRoadmap')}
            </Button>
          </>
        ) : (
          <>
            {rounds.length > 0 && (
              <Button variant="secondary" disabled={loading} onClick={rest.onForceGenerate}>
                {t('wizard.generateNow')}
              </Button>
            )}
            {more('primary')}
          </>
        )
      }
    >
      <div className="grid gap-3">
        {currentReadiness && <RefiningReadiness currentReadiness={currentReadiness} />}
        <PreviousRoundsList rounds={rounds} />
        {questions.length > 0 && <h3 className="mt-2 font-semibold">{t('wizard.questions')}</h3>}
        {questions.map((question, index) => (
          <RefiningQuestionCard
            key={question.id}
            question={question}
            index={index}
            value={answers[question.id]}
            onChange={(answer) => onChange({ ...answers, [question.id]: answer })}
            commentExpanded={openComments.has(question.id)}
            onToggleComment={() => toggle(question.id)}
            commentValue={String(answers[`${question.id}_comment`] ?? '')}
            onCommentChange={(comment) => onChange({ ...answers, [`${question.id}_comment`]: comment })}
          />
        ))}
      </div>
    </StepFrame>
  )
}
