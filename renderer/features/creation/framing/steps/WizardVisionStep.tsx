import type { RefiningAnswers, RefiningQuestion } from '../../../../api/refining.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { RefiningChoice, RefiningScale } from '../../../../ui/refining/answers.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { StepFrame } from '../StepFrame.tsx'

type Answer = RefiningAnswers[string]

const isAnswered = (answer: Answer | undefined) =>
  answer !== undefined && answer !== null && answer !== '' && !(Array.isArray(answer) && answer.length === 0)

interface AnswerProps {
  question: RefiningQuestion
  value: Answer | undefined
  onChange(answer: Answer): void
}

/** The one control that fits a question; one of an unknown kind has none. */
function VisionAnswer({ question, value, onChange }: AnswerProps) {
  const t = useText()
  switch (question.type) {
    case 'single_choice':
    case 'multi_choice':
      return <RefiningChoice question={question} value={value} onChange={onChange} />
    case 'scale':
      return <RefiningScale question={question} value={value} onChange={onChange} />
    case 'text':
      return (
        <textarea
          rows={2}
          aria-label={question.question}
          placeholder={t('wizard.yourAnswerPlaceholder')}
          value={typeof value === 'string' ? value : ''}
          onChange={({ target }) => onChange(target.value)}
          className="quillon-input field-sizing-content max-h-60 min-h-16 resize-y"
        />
      )
    default:
      return null
  }
}

interface Props {
  questions: readonly RefiningQuestion[]
  answers: RefiningAnswers
  onChange(answers: RefiningAnswers): void
  onSubmit(): unknown
  onBack(): unknown
  onSkip(): void
  loading: boolean
  /** The AI asks back on what was answered. */
  isFollowUp?: boolean
}

/** Questions that all want an answer before the roadmap is written. */
export function WizardVisionStep({ questions, answers, onChange, loading, isFollowUp = false, ...ways }: Props) {
  const t = useText()
  const isComplete = questions.every(({ id }) => isAnswered(answers[id]))
  return (
    <StepFrame
      title={t(isFollowUp ? 'wizard.vision.followUpTitle' : 'wizard.vision.title')}
      description={t(isFollowUp ? 'wizard.vision.followUpDescription' : 'wizard.vision.description')}
      ways={
        <>
          <Button variant="ghost" className="-ml-4" disabled={loading} onClick={ways.onBack}>
            {t('common.back')}
          </Button>
          <Button variant="ghost" disabled={loading} onClick={ways.onSkip}>
            {t('wizard.switchToManualShort')}
          </Button>
        </>
      }
      actions={
        <Button disabled={!isComplete || loading} onClick={ways.onSubmit}>
          {loading && <Spinner />}
          {t(loading ? 'common.processing' : 'common.validate')}
        </Button>
      }
    >
      <fieldset disabled={loading} className="grid min-w-0 gap-3">
        {questions.map((question, at) => (
          <section
            key={question.id}
            aria-label={question.question}
            className="grid gap-2.5 rounded-lg border border-line-strong p-3.5"
          >
            <h3 className="flex gap-2 font-semibold">
              <span className="text-faint tabular-nums">{at + 1}</span>
              <span className="min-w-0 wrap-anywhere">{question.question}</span>
            </h3>
            <VisionAnswer
              question={question}
              value={answers[question.id]}
              onChange={(answer) => onChange({ ...answers, [question.id]: answer })}
            />
          </section>
        ))}
      </fieldset>
    </StepFrame>
  )
}
