/*
 * Stacks the notices between the header and the graph of a run, each drawn only when its condition
 * holds. The gates and questions come from their own lists, the recovery and input strips from the
 * run's status, and their buttons from the actions that were worked out for this person. The texts
 * for whoever decides are derived here from steps and results, and an empty string means that
 * there is nothing to tell. If no strip applies, the container has no children and its style hides
 * it.
 */
import type { ReactNode } from 'react'
import type { PipelineRun } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { stripProposalMarkdown } from '../../../ui/approval/short-text.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { stepNameOf } from '../catalogue/step-texts.ts'
import { computeStepDisplayNumbers } from '../model/analysis.ts'
import { extractTemplateReferences, toTemplateToken } from '../model/tokens.ts'
import { formatRetentionBytes } from '../runs/formats.ts'
import { reasonOf } from '../runs/reasons.ts'
import { nonBlankStrings } from '../test-run/payload.ts'
import { findReviewSummary } from '../trace/review-data.ts'
import { Decision } from './Decision.tsx'
import type { RunActions } from './run-actions.ts'
import { useCardAddress } from './RunHeader.tsx'
import type { AgentQuestion } from './usePipelineRun.ts'
import { WaitingInputStepCard } from './WaitingInputStepCard.tsx'

const Title = ({ children }: { children: ReactNode }) => <b className="block font-semibold">{children}</b>

interface Props {
  run: PipelineRun
  steps: readonly PipelineStep[]
  questions: readonly AgentQuestion[]
  actions: RunActions
  isActing: boolean
  loadError: string | null
  isReloading: boolean
  onReload(): void
}

/** What the last agent says that it has done: people decide about that. */
function workDone({ stepResults }: PipelineRun): string {
  // Each result gives a list of actions, which is empty if its agent reported none. The search
  // from the end skips those: for [a], [b, c] and [] the report is b and c.
  const reports = (stepResults ?? []).map(({ data }) => nonBlankStrings(findReviewSummary(data)?.['actionsPerformed']))
  const last = reports.findLast((actions) => actions.length > 0) ?? []
  // Markdown is stripped action by action, and the line breaks between them survive because the
  // paragraph is drawn with whitespace-pre-line.
  return last.map(stripProposalMarkdown).join('\n')
}

/** What the workflow's author says to whoever decides, unless a part of it is filled in elsewhere. */
function messageOf({ card, project, pipeline }: PipelineRun, step: PipelineStep | undefined): string {
  // Covers an index that finds no step as well as a step of another type.
  if (step?.type !== 'approval_gate') return ''
  // These are the values that the run itself carries. Tokens for anything else stay in the text
  // and are caught by the check at the end.
  const known = Object.entries({
    'card.title': card?.title,
    'project.name': project?.name,
    'pipeline.name': pipeline.name,
  })
  // The replacement is a function because replaceAll reads signs such as $& in a plain string as
  // patterns, and a card title may contain them. A path without a value keeps its token.
  const message = known.reduce(
    (words, [path, value]) => (value ? words.replaceAll(toTemplateToken(path), () => value) : words),
    step.message ?? '',
  )
  // One leftover token drops the whole message, so that nobody decides on a sentence with a hole
  // in it. With a card titled Fix login, a message that uses just the title token is shown filled
  // in; if it also names the output of a step, the result is empty.
  return extractTemplateReferences(message).length ? '' : message
}

/**
 * Draws one row for each waiting gate, also for those this person cannot answer, which say that
 * approvers are awaited. The shared isActing disables the buttons of all rows while one answer is
 * being sent. The work report belongs to the run, not to a gate, so it appears once below the
 * rows.
 */
function Gates({ run, steps, actions: { gates }, isActing }: Props) {
  const t = useText()
  const numbers = computeStepDisplayNumbers(steps)
  const done = workDone(run)
  return (
    <Callout tone="warning">
      <Title>{t('pipelines.runPage.pendingApprovalsTitle')}</Title>
      <ul>
        {gates.map(({ index, decide, ...gate }) => {
          // A gate without a label is named by the number that computeStepDisplayNumbers gives its
          // index, or by a dash if it has none. The same label goes to Decision, so that the
          // buttons of several gates can be told apart.
          const label = gate.label || t('pipelines.runPage.gateStep', { n: numbers.get(index) ?? '–' })
          return (
            <li key={index} className="flex min-h-9 flex-wrap items-center gap-2">
              <span className="min-w-0 flex-1 wrap-anywhere">
                {label}
                <span className="line-clamp-3 whitespace-pre-line text-muted">{messageOf(run, steps[index])}</span>
              </span>
              {decide ? (
                <Decision decide={decide} isBusy={isActing} about={label} />
              ) : (
                <span className="text-muted">{t('pipelines.runPage.awaitingApprovers')}</span>
              )}
            </li>
          )
        })}
      </ul>
      {done && <p className="line-clamp-3 whitespace-pre-line wrap-anywhere text-muted">{done}</p>}
    </Callout>
  )
}

/** What an agent may do is decided where its work is shown. */
function Questions({ steps, questions }: Pick<Props, 'steps' | 'questions'>) {
  const t = useText()
  // The decision is not taken in this strip: the slugs build a link to the activity page with the
  // mission that asks.
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  return (
    <Callout tone="warning">
      <Title>{t('pipelines.runPage.agentAwaitingApproval')}</Title>
      <ul>
        {questions.map(({ step, missionId }) => (
          <li key={missionId} className="flex min-h-9 flex-wrap items-center gap-2">
            <span className="min-w-0 flex-1">{stepNameOf(steps, step, t)}</span>
            <ButtonLink to={`/o/${orgSlug}/w/${wsSlug}/ai-activity?mission=${missionId}`} variant="secondary" size="sm">
              {t('pipelines.runPage.openQuestion')}
            </ButtonLink>
          </li>
        ))}
      </ul>
    </Callout>
  )
}

/**
 * Names the step at which the run stopped and offers up to two ways on: the workflow panel of its
 * card, and a retry of that step. Each depends on its own condition, so a person without the right
 * to run workflows, looking at a run without a card, sees the text alone.
 */
function Recovery({ run, steps, actions, isActing }: Props) {
  const t = useText()
  const card = useCardAddress(run, 'workflow')
  const { cardId, currentStep } = run
  const step = stepNameOf(steps, currentStep, t)
  return (
    <Callout
      tone="error"
      action={
        <span className="flex flex-wrap gap-2">
          {card && (
            <ButtonLink to={card} variant="ghost" size="sm">
              {t('pipelines.runPage.openCardWorkflow')}
            </ButtonLink>
          )}
          {actions.retryStep && (
            <Button variant="secondary" size="sm" disabled={isActing} onClick={actions.retryStep}>
              {t('pipelines.runPage.retryStep')}
            </Button>
          )}
        </span>
      }
    >
      <Title>{t('pipelines.runPage.waitingRecovery')}</Title>
      {t(cardId ? 'pipelines.runPage.waitingRecoveryDescription' : 'pipelines.runPage.waitingRecoveryNoCard', { step })}
    </Callout>
  )
}

function WaitingInput({ run, steps, actions, isActing }: Props) {
  const t = useText()
  // More than one step can wait at a time. Each gets its own card in the list below, while the
  // reason at the top is taken from one of them.
  const waiting = (run.stepResults ?? []).filter(({ status }) => status === 'waiting_input')
  // The first waiting step with a non-blank error supplies the reason. If the errors are two
  // spaces and then Which branch?, the second is used. If there is none, reasonOf gets undefined
  // and the key of the hint.
  const reason = waiting.find(({ error }) => error?.trim())?.error
  // Decides the hint and the link together: with an address both point to the card, without one
  // the general description stands alone.
  const card = useCardAddress(run)
  return (
    <Callout tone="warning">
      <div className="flex flex-wrap items-start gap-x-4 gap-y-2">
        <div className="min-w-60 flex-1">
          <Title>{t('pipelines.runPage.waitingInputTitle')}</Title>
          <p className="whitespace-pre-wrap">
            {reasonOf(
              reason,
              card ? 'pipelines.runPage.answerOnCardHint' : 'pipelines.runPage.waitingInputDescription',
            )}
          </p>
        </div>
        {card && (
          <ButtonLink to={card} variant="secondary" size="sm">
            {t('pipelines.runPage.answerOnCard')}
          </ButtonLink>
        )}
        {actions.resume && (
          <Button variant="primary" size="sm" disabled={isActing} onClick={actions.resume}>
            {t('pipelines.runPage.resume')}
          </Button>
        )}
      </div>
      <ul className="mt-2 grid gap-3">
        {waiting.map((result) => (
          <WaitingInputStepCard key={result.stepIndex} result={result} steps={steps} />
        ))}
      </ul>
    </Callout>
  )
}

/** Why the run does not go on by itself, and what can be done about it. */
export function RunStrips(props: Props) {
  const t = useText()
  // The strips do not exclude one another: a run can show a waiting gate and a failed refresh at
  // once. A loadError gets here only when there is still a run to show, since the page handles the
  // other case before drawing this. The strip tells in general words that the refresh failed, not
  // the text of the error.
  const { run, steps, questions, actions, loadError, isReloading, onReload } = props
  const { status, retention } = run
  return (
    <div className="grid max-h-[45%] shrink-0 gap-2 overflow-y-auto px-4 py-3 [&:empty]:hidden">
      {retention?.status === 'compacted' && (
        <Callout>
          {t('pipelines.runPage.retentionCompactedDescription', {
            original: formatRetentionBytes(retention.originalBytes),
            compacted: formatRetentionBytes(retention.compactedBytes),
          })}
        </Callout>
      )}
      {actions.gates.length > 0 && <Gates {...props} />}
      {questions.length > 0 && <Questions steps={steps} questions={questions} />}
      {loadError && (
        <RetryCallout tone="warning" onRetry={onReload} isRetrying={isReloading}>
          {t('pipelines.runPage.refreshFailed')}
        </RetryCallout>
      )}
      {status === 'waiting_recovery' && <Recovery {...props} />}
      {status === 'waiting_input' && <WaitingInput {...props} />}
    </div>
  )
}
