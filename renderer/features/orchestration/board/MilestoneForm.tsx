/*
 * Lets a person decide on a milestone from within its row. Both buttons run through `decide`,
 * which sends the decision with the remark and judges by the returned cards whether it has taken
 * effect. Just then is the draft given up, the form closed and the focus moved on. The remark is
 * kept as a session draft until that point.
 */
import { ArrowUpRight, Check, Undo2 } from 'lucide-react'
import { useId } from 'react'
import { decideOrchestrationMilestone } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useShownRun } from '../run-context.ts'
import { MAX_REMARK, type RowFormProps } from './SubmissionForm.tsx'

/** Accepts what an agent delivers, or sends it back with a reason. */
export function MilestoneForm({ card: { cardId, acceptanceCriteria }, onDone }: RowFormProps) {
  const t = useText()
  const id = useId()
  const { location, run, isBusy, pending, act, errorOf, openCard, focusAfterwards } = useShownRun()
  // Run and card are both part of the name, so a remark from an earlier run does not turn up in
  // the next one.
  const [reason, setReason, reasonTaken] = useSessionDraft(`orchestration-reason:${run.id}:${cardId}`)
  // The common start of both action keys. With the colon at the end, `milestone:c1:` does not also
  // match the keys of a card `c12`.
  const key = `milestone:${cardId}:`
  const error = errorOf(key)

  const decide = async (isApproved: boolean) => {
    // Accepting works with an empty remark. A correction needs one, which its button enforces by
    // staying disabled while the trimmed text is empty.
    const said = reason.trim()
    // Read before the wait, because the form and its buttons are gone by the time the focus is
    // moved.
    const before = document.activeElement
    const isDone = await act(
      key + (isApproved ? 'approve' : 'correct'),
      () => decideOrchestrationMilestone(location, run.id, cardId, isApproved, said),
      ({ cards }) => {
        // Acceptance shows in the approval flag. A correction shows in a card that has left the
        // review without approval: stage `running` and not approved counts, `review` does not.
        const card = cards.find((one) => one.cardId === cardId)
        // A card that is no longer in the run cannot confirm the decision.
        if (!card) return false
        // It has also left the review once a colleague has accepted it.
        return isApproved ? card.humanMilestoneApproved : card.stage !== 'review' && !card.humanMilestoneApproved
      },
    )
    // The form stays open with its text, so that the decision can be tried again.
    if (!isDone) return
    // Hands over the text as it was when the decision was sent, untrimmed like the draft itself,
    // and not what was typed during the wait.
    reasonTaken(reason)
    onDone()
    focusAfterwards({ cardId }, before)
  }

  return (
    <div className="grid justify-items-start gap-3">
      {acceptanceCriteria.length > 0 && (
        <div>
          <p className="text-xs leading-4 font-semibold text-muted">{t('orchestration.acceptanceCriteria')}</p>
          <ul className="mt-1 list-disc pl-4 marker:text-faint">
            {acceptanceCriteria.map((criterion) => (
              <li key={criterion}>{criterion}</li>
            ))}
          </ul>
        </div>
      )}
      <button
        type="button"
        className="inline-flex items-center gap-1 rounded-xs text-accent-text hover:underline"
        onClick={() => openCard(cardId, 'overview')}
      >
        {t('orchestration.openDeliverable')}
        <ArrowUpRight size={14} aria-hidden />
      </button>
      <div className="w-full">
        <Textarea
          id={`${id}-reason`}
          autoFocus
          label={t('orchestration.reviewReason')}
          rows={2}
          maxLength={MAX_REMARK}
          aria-describedby={`${id}-hint`}
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
        <p id={`${id}-hint`} className="mt-1 text-xs leading-4 text-muted">
          {t('orchestration.reviewReasonHint')}
        </p>
      </div>
      {error && (
        <Callout tone="error" role="alert" className="w-full">
          {error}
        </Callout>
      )}
      <div className="flex flex-wrap gap-2">
        <Button size="sm" disabled={isBusy} onClick={() => void decide(true)}>
          {pending === `${key}approve` ? <Spinner /> : <Check size={14} aria-hidden />}
          {t('orchestration.acceptMilestone')}
        </Button>
        <Button variant="secondary" size="sm" disabled={isBusy || !reason.trim()} onClick={() => void decide(false)}>
          {pending === `${key}correct` ? <Spinner /> : <Undo2 size={14} aria-hidden />}
          {t('orchestration.requestCorrection')}
        </Button>
      </div>
    </div>
  )
}
