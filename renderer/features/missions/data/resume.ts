/*
 * Sends a waiting pipeline on and writes `pipeline_resumed` into the known run itself, without
 * waiting for the server to tell of it. Busy and error states are kept along with the run they
 * belong to.
 */
import { useState } from 'react'
import { resumePipelineRun } from '../../../api/pipeline-runs.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { latestPipelineRunId } from '../logic/feed-entries.ts'
import { takeEvents } from '../logic/followed-run.ts'
import type { useCardRun } from './run.ts'

/** Lets the workflow of a run go on that waits for a person. */
export function useResume({ runId, run, change }: ReturnType<typeof useCardRun>) {
  const [state, setState] = useState<{ runId: string | null; isBusy: boolean; error?: string }>()
  // What was left by another run is passed over, so its error doesn't show under the next one.
  const now = state?.runId === runId ? state : undefined
  const resume = async () => {
    const pipelineRunId = latestPipelineRunId(run)
    if (!pipelineRunId || now?.isBusy) return
    setState({ runId, isBusy: true })
    try {
      await resumePipelineRun(pipelineRunId)
      const createdAt = new Date().toISOString()
      const resumed = { event: 'pipeline_resumed', data: { pipelineRunId }, createdAt }
      // The event goes behind those already known: with 5 in `progress` it is put at position 5.
      change((known) => takeEvents({ ...known, updatedAt: createdAt }, known.progress?.length ?? 0, [resumed]))
      setState({ runId, isBusy: false })
    } catch (error) {
      setState({ runId, isBusy: false, error: safeErrorMessage(error, text('card.missionActivity.resumeError')) })
    }
  }
  return { isResuming: now?.isBusy ?? false, error: now?.error, resume }
}
