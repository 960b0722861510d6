/*
 * Shows one card of the run as a row, with its stage, assignee, prerequisites and review summary.
 * What the viewer has to do, their duty, decides whether a button with a form or a plain stage
 * badge appears. The form opens inside the row and closes through `onDone`. Shared data comes from
 * the run context; whether the form is open and the state of the summary belong to the row.
 */
import { Circle, CircleCheck, CirclePlay, CircleSlash, Flag, Lock } from 'lucide-react'
import { useId, useRef, useState } from 'react'
import type { OrchestrationRunCard } from '../../../api/orchestration.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { dutyOn, hasEnded } from '../logic/work.ts'
import { useArrival, useShownRun } from '../run-context.ts'
import { MilestoneForm } from './MilestoneForm.tsx'
import { ReviewSummary, ReviewToggle, useReviewSummary } from './ReviewSummary.tsx'
import { SubmissionForm } from './SubmissionForm.tsx'

/**
 * The order of the checks matters. An accepted card keeps its tick even if `isBlocked` is set, and
 * a blocked one shows the warning even if its stage is `running`.
 */
function StageMark({ stage, isBlocked }: OrchestrationRunCard) {
  const common = { size: 16, 'aria-hidden': true } as const
  if (stage === 'accepted') return <CircleCheck {...common} className="mt-1.5 shrink-0 text-success" />
  if (isBlocked || stage === 'blocked') return <CircleSlash {...common} className="mt-1.5 shrink-0 text-warning" />
  if (stage === 'running') return <CirclePlay {...common} className="mt-1.5 shrink-0 text-accent" />
  return <Circle {...common} className="mt-1.5 shrink-0 text-faint" />
}

/** Who has the card, and which rules it has. */
function Meta({ card }: { card: OrchestrationRunCard }) {
  const t = useText()
  // An assignee who is not among the members is shown as unassigned, just like none at all.
  const assignee = useShownRun().members.get(card.assigneeUserId ?? '')
  return (
    <>
      <span className="flex min-w-0 items-center gap-1.5">
        {assignee && <UserAvatar name={assignee.name} seed={assignee.userId} isAgent={assignee.isAgent} size="xs" />}
        <span className="truncate">{assignee?.name ?? t('orchestration.unassigned')}</span>
      </span>
      {card.stage !== 'accepted' && card.assignmentLocked && (
        <span className="flex items-center gap-1">
          <Lock size={12} aria-hidden />
          {t('orchestration.assignmentLocked')}
        </span>
      )}
      {card.stage !== 'accepted' && card.humanMilestone && (
        <span className="flex items-center gap-1">
          <Flag size={12} aria-hidden />
          {t('orchestration.milestone')}
        </span>
      )}
    </>
  )
}

/**
 * The cards that hold this one up, as buttons that open them.
 */
function Prerequisites({ blockers }: Pick<OrchestrationRunCard, 'blockers'>) {
  const t = useText()
  const { openCard } = useShownRun()
  if (!blockers.length) return null
  return (
    <p className="mt-1 flex flex-wrap gap-x-2 text-xs leading-4 text-muted">
      {t('orchestration.prerequisites')}
      {blockers.map(({ cardId, title }) => (
        <button
          key={cardId}
          type="button"
          className="max-w-full truncate rounded-xs text-left text-accent-text hover:underline"
          onClick={() => openCard(cardId)}
        >
          {title}
        </button>
      ))}
    </p>
  )
}

/** A card of a run. Whoever has to do something about it does it here. */
export function OrchestrationCardRow({ card }: { card: OrchestrationRunCard }) {
  const t = useText()
  // Ties the button to the form that it opens. The button refers to it just while the form is
  // open, since the element does not exist before.
  const formId = useId()
  const { run, person, isBusy, openCard } = useShownRun()
  const [isOpen, setOpen] = useState(false)
  const row = useRef<HTMLLIElement>(null)
  const { cardId, title, stage, isBlocked } = card
  // Nobody has a duty in a run that has ended, so its rows show badges and no forms.
  const duty = hasEnded(run) ? null : dutyOn(card, person)
  // Called here and not in the parts, because the toggle and the text stand in different places of
  // the row and must share one state.
  const summary = useReviewSummary(card, hasEnded(run))
  // Used when a link leads to this card. The form opens if there is something to do and nothing is
  // in progress. The focus is meant for an enabled text field if there is one, otherwise for the
  // title button.
  useArrival('card', cardId, {
    enter: () => setOpen(duty !== null && !isBusy),
    find: () =>
      row.current?.querySelector<HTMLElement>('textarea:enabled') ??
      row.current?.querySelector('[data-orchestration-card]'),
    place: () => row.current,
  })

  // `isBlocked` overrides the stage for the badge alone: a `running` card that is blocked reads as
  // blocked, while `data-stage` still says `running`.
  const shownStage = isBlocked ? 'blocked' : stage
  // The submission form is also picked when there is no duty, but that has no effect, since the
  // form is rendered just with a duty and while open.
  const Form = duty === 'review' ? MilestoneForm : SubmissionForm
  // With a thousand rows, `content-visibility` lets the browser skip those off screen; 56px stands
  // in for the height of a row that has not been rendered yet. An accepted card without a duty
  // gets neither button nor badge, as its mark says enough.
  return (
    <li
      ref={row}
      data-stage={stage}
      {...(duty && { 'data-actionable': true })}
      className="px-4 py-2 [contain-intrinsic-size:auto_56px] [content-visibility:auto]"
    >
      <div className="flex items-start gap-3">
        <StageMark {...card} />
        <div className="min-w-0 flex-1">
          <div className="flex min-h-7 flex-wrap items-center gap-x-3 gap-y-1.5">
            <button
              type="button"
              data-orchestration-card={cardId}
              className="min-w-[min(100%,12rem)] -mx-1 flex-1 rounded-xs px-1 text-left leading-5 font-medium wrap-anywhere hover:text-accent-text"
              onClick={() => openCard(cardId)}
            >
              {title}
            </button>
            {duty ? (
              <Button
                variant="secondary"
                size="sm"
                aria-expanded={isOpen}
                aria-controls={isOpen ? formId : undefined}
                disabled={isBusy}
                onClick={() => setOpen(!isOpen)}
              >
                {t(duty === 'review' ? 'orchestration.reviewMilestone' : 'orchestration.submitWork')}
              </Button>
            ) : (
              stage !== 'accepted' && (
                <Badge variant={shownStage === 'blocked' ? 'warning' : shownStage === 'running' ? 'accent' : 'default'}>
                  {textFor(`orchestration.stage.${shownStage}`, shownStage)}
                </Badge>
              )
            )}
          </div>
          <div className="flex min-h-4 flex-wrap items-center gap-x-3 gap-y-1 text-xs leading-4 text-muted">
            <Meta card={card} />
            <ReviewToggle {...summary} />
          </div>
          <Prerequisites blockers={card.blockers} />
          <ReviewSummary {...summary} />
          {stage === 'review' && card.humanMilestoneApproved && (
            <p role="status" className="mt-1 text-xs leading-4 text-success">
              {t('orchestration.milestoneApproved')}
            </p>
          )}
          {duty && isOpen && (
            <div id={formId} className="mt-3 pb-2">
              <Form card={card} onDone={() => setOpen(false)} />
            </div>
          )}
        </div>
      </div>
    </li>
  )
}
