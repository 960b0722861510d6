import type { PipelineStepResult } from '../../../api/pipeline-runs.ts'
import { isRecord, type Fields } from '../test-run/events.ts'

/** What the agent of a step says about why it waits. */
export function waitingInputReport({ data }: PipelineStepResult): Fields | undefined {
  return [data?.['summary'], data?.['review']].find(isRecord)
}

/** The same in the agent's own words. */
export function technicalTextOf({ data, error }: PipelineStepResult): string {
  const summary = data?.['summary']
  return typeof summary === 'string' ? summary : (error ?? '')
}
