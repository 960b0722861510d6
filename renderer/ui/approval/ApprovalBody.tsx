import { Check } from 'lucide-react'
import { useEffect, useRef, type ReactNode } from 'react'
import type { ToolProposal } from '../../api/missions.ts'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { Button, type ButtonProps } from '../Button.tsx'
import { getProposalReviewDeniedMessage } from '../format/proposal-review.ts'
import { Spinner } from '../Spinner.tsx'
import { AgentWords } from './AgentWords.tsx'
import { giveAnswer, useGivenAnswer, type Answer } from './answers.ts'
import { getToolDisplayName } from './tool-name.ts'
import { ToolInput } from './ToolInput.tsx'
import { wordsOf } from './words.ts'

type Known = 'description' | 'reasonSummary' | 'actor' | 'canReview' | 'reviewRequirement'

/** What has to be known of a tool that an agent asks to run. A `ToolProposal` has it all. */
export interface AskedTool extends Partial<Pick<ToolProposal, Known>> {
  id: string
  toolId: string
  /** All that the tool gets. */
  input?: unknown
}

export interface ApprovalProps {
  proposal: AskedTool
  /** Sends the answer. A promise that fails frees the buttons, and what it fails with is said beside them. */
  onAnswer(answer: Answer): Promise<unknown>
  /** Where people do more than let the agent do it, such as "Approve and restart". */
  approveLabel?: string | undefined
  /** It is being read again: nobody approves what may be out of date. */
  isLoading?: boolean
  /** Stands where several wait below each other: none of them has the filled button. */
  isListed?: boolean
  /** More that can be done, such as a link to the card. */
  actions?: ReactNode
  /** How it ended or that it runs, for whoever keeps it in sight: takes the place of the buttons. */
  outcome?: ReactNode
}

interface AnswerProps extends Pick<ButtonProps, 'variant' | 'disabled' | 'children' | 'about'> {
  answer: Answer
  /** The answer that is on its way. */
  sent: Answer | undefined
  icon?: ReactNode
  onAnswer(answer: Answer): void
}

/** While its answer is on its way it says so and keeps the focus. */
const AnswerButton = ({ answer, sent, icon, onAnswer, disabled, children, ...look }: AnswerProps) => (
  <Button
    {...look}
    size="sm"
    aria-busy={sent === answer || undefined}
    disabled={sent ? sent !== answer : disabled}
    onClick={() => onAnswer(answer)}
  >
    {sent === answer ? <Spinner /> : icon}
    {children}
  </Button>
)

function Answers({ proposal, onAnswer, approveLabel, actions, outcome, ...look }: ApprovalProps) {
  const { isListed = false, isLoading = false } = look
  const t = useText()
  const given = useGivenAnswer(proposal.id)
  const notifications = useOptionalNotifications()
  const isInSight = useRef(false)
  useEffect(() => {
    isInSight.current = true
    return () => void (isInSight.current = false)
  }, [])
  const give = async (answer: Answer) => {
    const error = await giveAnswer(proposal.id, answer, () => onAnswer(answer))
    // A tool may run for long: by then the question has often been closed, or left the list.
    if (error && !isInSight.current) notifications?.addNotification({ type: 'error', message: error })
  }
  const denied = getProposalReviewDeniedMessage(proposal)
  if (outcome) return <div>{outcome}</div>
  if (given?.state === 'taken')
    return (
      <p className="text-xs text-muted">{t(given.answer === 'approve' ? 'approval.approved' : 'approval.rejected')}</p>
    )
  const button = {
    sent: given?.state === 'on its way' ? given.answer : undefined,
    onAnswer: (answer: Answer) => void give(answer),
    about: getToolDisplayName(proposal.toolId),
  }
  return (
    <>
      {given?.error && (
        <p role="alert" className="text-xs leading-4 text-error">
          {given.error}
        </p>
      )}
      <div className="flex flex-wrap items-center gap-1">
        {denied ? (
          <p className="text-xs leading-4 text-warning">{denied}</p>
        ) : (
          <>
            <AnswerButton
              {...button}
              answer="approve"
              variant={isListed ? 'secondary' : 'primary'}
              icon={<Check size={14} aria-hidden />}
              disabled={isLoading}
            >
              {approveLabel ?? t('approval.approve')}
            </AnswerButton>
            <AnswerButton {...button} answer="reject" variant="ghost">
              {t('approval.reject')}
            </AnswerButton>
          </>
        )}
        {actions && <div className="ml-auto flex items-center gap-1">{actions}</div>}
      </div>
    </>
  )
}

/** First all that the tool gets, then the agent's words, and only then the answers. */
export function ApprovalBody(props: ApprovalProps) {
  const { proposal } = props
  const words = wordsOf(proposal)
  return (
    <>
      <ToolInput input={proposal.input} />
      {words && <AgentWords name={proposal.actor?.name} words={words} />}
      <Answers {...props} />
    </>
  )
}
