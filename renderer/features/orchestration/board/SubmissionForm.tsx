/*
 * Lets a person submit a summary of the work on one card, with optional evidence. Both texts live
 * in session drafts, go through the act function of the shared run context, and are given up only
 * once that reports success. After a refusal or failure the form stays as it is, with the error
 * shown above the button.
 */
import { useId, type FormEvent } from 'react'
import { submitOrchestrationCard, type OrchestrationRunCard } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { splitNonEmptyLines } from '../logic/selection.ts'
import { useShownRun } from '../run-context.ts'

export const MAX_REMARK = 12_000

/**
 * onDone runs only after a successful submission, and before the focus is moved.
 */
export interface RowFormProps {
  card: OrchestrationRunCard
  onDone(): void
}

/** Hands in what a person did on a card. */
export function SubmissionForm({ card: { cardId }, onDone }: RowFormProps) {
  const t = useText()
  const id = useId()
  const { location, run, isBusy, pending, act, errorOf, focusAfterwards } = useShownRun()
  // Run id and card id are both part of the name, so that the drafts of two cards, or of two runs,
  // never mix.
  const [summary, setSummary, summaryTaken] = useSessionDraft(`orchestration-summary:${run.id}:${cardId}`)
  const [evidence, setEvidence, evidenceTaken] = useSessionDraft(`orchestration-evidence:${run.id}:${cardId}`)
  // The same key starts the action, finds its error and decides on the spinner, so another card's
  // submission shows neither here.
  const key = `submit:${cardId}`
  const error = errorOf(key)

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    // A summary of blanks alone satisfies the required attribute of the field, hence the check on
    // the trimmed text.
    if (isBusy || !summary.trim()) return
    const notes = splitNonEmptyLines(evidence)
    // Remembered before the request, because the focus may have moved by the time the answer is
    // here.
    const before = document.activeElement
    const said = summary.trim()
    // The last argument recognises this submission in a run: the card is in review with exactly
    // the trimmed words that were sent. Comparing with the untrimmed summary would miss "Done "
    // stored as "Done".
    const isSent = await act(
      key,
      () => submitOrchestrationCard(location, run.id, cardId, said, { notes }),
      ({ cards }) =>
        cards.some((card) => card.cardId === cardId && card.stage === 'review' && card.reviewSummary === said),
    )
    if (!isSent) return
    // The drafts are handed over as typed, not as the trimmed text that was sent.
    summaryTaken(summary)
    evidenceTaken(evidence)
    onDone()
    focusAfterwards({ cardId }, before)
  }

  return (
    <form className="grid gap-3" onSubmit={(event) => void submit(event)}>
      <p className="text-xs leading-4.5 text-muted">{t('orchestration.evidenceHelp')}</p>
      <Textarea
        id={`${id}-summary`}
        autoFocus
        label={t('orchestration.workSummary')}
        rows={3}
        required
        maxLength={MAX_REMARK}
        value={summary}
        onChange={({ target }) => setSummary(target.value)}
      />
      <Textarea
        id={`${id}-evidence`}
        label={t('orchestration.evidence')}
        rows={2}
        placeholder={t('orchestration.evidencePlaceholder')}
        value={evidence}
        onChange={({ target }) => setEvidence(target.value)}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div>
        <Button type="submit" size="sm" disabled={isBusy || !summary.trim()}>
          {pending === key && <Spinner />}
          {t('orchestration.submitForReview')}
        </Button>
      </div>
    </form>
  )
}
