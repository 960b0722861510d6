/*
 * Stores one finished review per place for a completed pipeline run, with the analysis that
 * reviewTest makes from the steps and results of that run.
 */
import { aiReviews } from '../pipelines/ai-reviews.ts'
import { pipelineRuns } from '../pipelines/pipeline-runs.ts'
import type { Seed } from '../server/seeds.ts'
import { reviewTest } from '../work/ai-reviews.ts'
import { PLACES } from './plan.ts'

const seed: Seed = (cloud) => {
  for (const { workspaceId, language } of PLACES) {
    const runs = pipelineRuns(cloud).filter((run) => run.workspaceId === workspaceId && run.status === 'completed')
    // A test run is preferred, then the first completed run; a place with neither gets no review.
    const run = runs.find(({ isTestRun }) => isTestRun) ?? runs[0]
    if (!run) continue
    // The index is kept because the results name their step by number.
    const steps = run.steps.map(({ label = '', type }, index) => ({ index, label, type }))
    const context = run.stepResults.map(({ stepIndex, status }) => ({ type: `pipeline_step_${status}`, stepIndex }))
    const analysis = reviewTest({ context, steps }, language)
    aiReviews(cloud).add({ workspaceId, entityType: 'pipeline_test_run', entityId: run.id, analysis, chatMessages: [] })
  }
}
export default seed
export const needs = ['pipeline-tests']
