/*
 * Draws an unfolded run from top to bottom: its plan, its steps, and then the review or, without
 * one, the summary. Each step is joined to its open question by `proposalOfStep`, and the answer
 * travels up through `onAnswer`. Nothing is stored here, so a step follows the run and the
 * proposals it is given: once its question has left the list, a plain sentence takes the place of
 * the approval.
 */
import { BookOpen, Check, CircleDot, Hand, MessageSquare, SquarePen, X, type LucideIcon } from 'lucide-react'
import type { AgentRun, ToolProposal } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import type { AnswerProposal } from '../activity/answering.ts'
import { groupOfTool, proposalOfStep, type ToolGroup } from './run-rows.ts'
import { RunReview } from './RunReview.tsx'

interface Props {
  run: AgentRun
  proposals: readonly ToolProposal[]
  onAnswer: AnswerProposal
}

/**
 * The icon shows the kind of tool whatever came of the step, but the tone is used only where the
 * step succeeded without asking. Being a `Record` over `ToolGroup`, the table fails to compile if
 * a new group has no entry.
 */
const TOOLS: Record<ToolGroup, { Icon: LucideIcon; tone: string }> = {
  reading: { Icon: BookOpen, tone: 'bg-blue/15 text-blue' },
  changing: { Icon: SquarePen, tone: 'bg-warning/15 text-warning' },
  talking: { Icon: MessageSquare, tone: 'bg-ai/15 text-ai' },
  other: { Icon: CircleDot, tone: 'bg-press text-muted' },
}

/**
 * Expects at least one step: `RunBody` checks for that before it spreads the plan in. Steps are
 * numbered from their place in the array, so index 0 reads "1.".
 */
function Plan({ steps, readFirstTargets }: NonNullable<AgentRun['plan']>) {
  const t = useText()
  return (
    <Fold title={t('agents.run.plan')} count={t('agents.run.stepsCount', { count: steps.length })} level={4}>
      <ol className="grid gap-1">
        {steps.map(({ description, toolsNeeded }, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- a plan never changes
          <li key={at} className="flex gap-2 wrap-anywhere">
            <span className="text-faint tabular-nums">{at + 1}.</span>
            <span>
              {description}
              {toolsNeeded.length > 0 && (
                <span className="text-muted"> ({toolsNeeded.map(getToolDisplayName).join(', ')})</span>
              )}
            </span>
          </li>
        ))}
      </ol>
      {readFirstTargets.length > 0 && (
        <p className="mt-1.5 text-xs wrap-anywhere text-muted">
          {t('agents.run.readFirst', { targets: readFirstTargets.join(', ') })}
        </p>
      )}
    </Fold>
  )
}

/**
 * A step needs its whole run as well, because a proposal is matched by the run's `runId` and
 * `agentUserId`.
 */
interface StepProps extends Props {
  step: AgentRun['steps'][number]
}

function Step({ run, step, proposals, onAnswer }: StepProps) {
  const t = useText()
  const { toolId, reasonSummary, toolResult } = step
  // `asked` is what the tool call requested when it ran. It is a record of the past and does not
  // tell whether the question is still open.
  const { success, error, proposal: asked } = toolResult
  // An id in none of the lists falls into 'other', so the lookup finds an entry for unknown tools
  // too. For example, 'move_card' is 'changing' and gets the pen on the warning tone.
  const { Icon, tone } = TOOLS[groupOfTool(toolId)]
  // Asking outranks the outcome, here as in the mark beside the name. A step that asked is not
  // drawn as failed even if `success` is false, and its `error` is left out below.
  const look = asked ? 'bg-ai/15 text-ai' : success ? tone : 'bg-error/15 text-error'
  // Searched only for a step that asked; otherwise an ordinary call of the same tool could be
  // given the question of another step. The result is undefined when no pending proposal matches,
  // and then the description in `asked` is shown instead.
  const proposal = asked && proposalOfStep(run, toolId, proposals)
  return (
    <li className="relative flex gap-2.5 pb-3 before:absolute before:top-6 before:bottom-0 before:left-2.75 before:w-px before:bg-line last:pb-0 last:before:hidden">
      <span className={`grid size-6 shrink-0 place-items-center rounded-full ${look}`}>
        <Icon size={12} aria-hidden />
      </span>
      <div className="grid min-w-0 flex-1 gap-1 pt-0.5">
        <p className="flex items-center gap-2 text-xs leading-5 font-medium">
          <span className="truncate">{getToolDisplayName(toolId)}</span>
          {asked ? (
            <Hand size={14} role="img" aria-label={t('agents.run.approvalRequired')} className="shrink-0 text-ai" />
          ) : success ? (
            <Check size={14} role="img" aria-label={t('agents.run.stepDone')} className="shrink-0 text-success" />
          ) : (
            <X size={14} role="img" aria-label={t('agents.run.stepFailed')} className="shrink-0 text-error" />
          )}
        </p>
        {reasonSummary && <p className="text-xs leading-4.5 wrap-anywhere text-muted">{reasonSummary}</p>}
        {!success && !asked && error && <p className="text-xs leading-4.5 wrap-anywhere text-error">{error}</p>}
        {proposal ? (
          <Approval proposal={proposal} isListed onAnswer={(answer) => onAnswer(proposal, answer)} />
        ) : (
          asked && (
            <p className="text-xs leading-4.5 wrap-anywhere text-ai-text">
              {t('agents.run.approvalRequiredFor', {
                action: asked.description || t('agents.run.toolAction', { tool: getToolDisplayName(toolId) }),
              })}
            </p>
          )
        )}
      </div>
    </li>
  )
}

/** One run from its plan to what the agent says of it. */
export function RunBody(props: Props) {
  const t = useText()
  // A run started here has no steps until its launch is answered, which is when the working line
  // shows. If the launch fails, the error message arrives as `summary` and is drawn in the last
  // block, as such a run has no review.
  const { plan, steps, review, summary, status } = props.run
  return (
    <div className="grid gap-3">
      {plan && plan.steps.length > 0 && <Plan {...plan} />}
      {steps.length > 0 && (
        <ol>
          {steps.map((step) => (
            <Step key={step.stepNumber} step={step} {...props} />
          ))}
        </ol>
      )}
      {status === 'running' && steps.length === 0 && <p className="text-muted">{t('agents.run.working')}</p>}
      {review ? (
        <RunReview review={review} />
      ) : (
        summary && (
          <div className="rounded-lg border border-line bg-elevated px-3 py-2 text-xs leading-4.5">
            <MarkdownRenderer content={summary} headingOffset={4} />
          </div>
        )
      )}
    </div>
  )
}
