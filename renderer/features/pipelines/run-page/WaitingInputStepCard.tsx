import { useState } from 'react'
import type { PipelineStepResult } from '../../../api/pipeline-runs.ts'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { stepNameOf } from '../catalogue/step-texts.ts'
import { findReviewSummary } from '../trace/review-data.ts'
import { ReviewSummaryCards } from '../trace/ReviewParts.tsx'

/** What the agent of a step says about why it waits, in its own words. */
function technicalTextOf({ data, error }: PipelineStepResult): string {
  const summary = data?.['summary']
  return typeof summary === 'string' ? summary : (error ?? '')
}

/** A step that waits for an answer: what its agent noticed, and what it wants to know. */
export function WaitingInputStepCard({
  result,
  steps,
}: {
  result: PipelineStepResult
  steps: readonly PipelineStep[]
}) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const report = findReviewSummary(result.data)
  const technical = technicalTextOf(result)
  return (
    <li className="grid min-w-0 gap-2">
      <p className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <b className="font-semibold">{stepNameOf(steps, result.stepIndex, t)}</b>
        {technical.trim() && (
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="flex items-center gap-1 rounded-sm px-1 text-xs text-muted hover:bg-hover hover:text-ink"
          >
            <FoldMark isOpen={isOpen} />
            {t(isOpen ? 'pipelines.runPage.hideTechnicalReport' : 'pipelines.runPage.showTechnicalReport')}
          </button>
        )}
      </p>
      {isOpen && (
        <p
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
          tabIndex={0}
          className="max-h-44 overflow-y-auto rounded-md border border-line bg-floor px-2.5 py-2 text-xs leading-4.5 whitespace-pre-wrap text-muted wrap-anywhere"
        >
          {technical}
        </p>
      )}
      {report && (
        <div className="grid items-start gap-2 md:grid-cols-[repeat(auto-fit,minmax(18rem,1fr))]">
          <ReviewSummaryCards review={report} />
        </div>
      )}
    </li>
  )
}
