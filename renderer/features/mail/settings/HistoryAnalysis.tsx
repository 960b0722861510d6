/*
 * Prices an AI run over one project's mail, then starts it. It takes two steps: `ask` fetches an
 * estimate for the chosen project, and `run`, reached through the button that the estimate brings,
 * queues the work. Both share one busy flag and report failures through `onProblem`. A started run
 * goes to the parent as a notice and a separate `onQueued` call, so that the parent can refresh
 * what depends on it.
 */
import { useState } from 'react'
import {
  previewMailHistoryAnalysis,
  runMailHistoryAnalysis,
  type MailAiProjectPolicy,
} from '../../../api/mail-analysis.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useMailPlace } from '../place.ts'

interface Props {
  projects: readonly MailAiProjectPolicy[]
  onNotice(notice: string): void
  onProblem(problem: string): void
  onQueued(): void
}

interface Estimate {
  projectId: string
  matchingMessages: number
  maximumCredits: number
}

/** Lets the AI read what a project got so far, once the price is known. */
export function HistoryAnalysis({ projects, onNotice, onProblem, onQueued }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = useMailPlace()
  // The first project is chosen at the start. With no projects this is an empty string, which
  // keeps the estimate button disabled.
  const [chosenId, setChosenId] = useState(projects[0]?.projectId ?? '')
  // The estimate carries the project it was asked for. Ask for A, switch to B while waiting, and
  // the answer is stored under A: it stays hidden under B and shows again on return to A.
  const [known, setKnown] = useState<Estimate | null>(null)
  const [isBusy, setBusy] = useState(false)
  // The price of another project, also one that comes late, says nothing about this one.
  const estimate = known?.projectId === chosenId ? known : null

  const ask = async () => {
    setBusy(true)
    // Dropping the old estimate first takes the confirm button away, so nobody can agree to the
    // former price while a new one is on its way.
    setKnown(null)
    onProblem('')
    try {
      // `chosenId` is the one from the render in which the button was pressed. A later choice
      // doesn't alter the label put on this answer.
      setKnown({ projectId: chosenId, ...(await previewMailHistoryAnalysis(orgSlug, wsSlug, chosenId)) })
    } catch (failure) {
      onProblem(safeErrorMessage(failure, t('mail.ai.historyPreviewError')))
    }
    // Reached after success and failure alike, because the catch above ends the error here.
    setBusy(false)
  }
  // Its button exists only while an estimate for the chosen project is shown, and is disabled when
  // that estimate counts 0 messages.
  const run = async () => {
    setBusy(true)
    onProblem('')
    try {
      const { queued } = await runMailHistoryAnalysis(orgSlug, wsSlug, chosenId)
      // The estimate is used up. Another run over the same project needs a new estimate first.
      setKnown(null)
      onNotice(t('mail.ai.historyQueued', { count: queued }))
      onQueued()
    } catch (failure) {
      // The estimate is left in place here, so the run can be tried again without asking for the
      // price once more.
      onProblem(safeErrorMessage(failure, t('mail.ai.historyRunError')))
    }
    setBusy(false)
  }
  return (
    <div>
      <h4 className="font-semibold">{t('mail.ai.historyTitle')}</h4>
      <p className="mb-2 text-xs text-muted">{t('mail.ai.historyHint')}</p>
      <div className="flex flex-wrap items-center gap-2">
        <SelectField
          ariaLabel={t('mail.ai.historyProject')}
          value={chosenId}
          options={projects.map(({ projectId, projectName }) => ({ value: projectId, label: projectName }))}
          onChange={setChosenId}
          className="w-64 max-w-full"
          triggerClassName="quillon-input quillon-input-compact"
        />
        <Button variant="secondary" size="sm" disabled={isBusy || !chosenId} onClick={() => void ask()}>
          {isBusy && <Spinner />}
          {t('mail.ai.estimateHistory')}
        </Button>
      </div>
      {estimate && (
        <div className="mt-2 flex flex-wrap items-center gap-3 rounded-lg border border-line p-3">
          <p role="status" className="min-w-0 flex-1 basis-48">
            {t('mail.ai.historyEstimate', { count: estimate.matchingMessages, credits: estimate.maximumCredits })}
          </p>
          <Button
            variant="secondary"
            size="sm"
            disabled={isBusy || estimate.matchingMessages === 0}
            onClick={() => void run()}
          >
            {t('mail.ai.confirmHistory')}
          </Button>
        </div>
      )}
    </div>
  )
}
