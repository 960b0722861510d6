import { useQuery } from '@tanstack/react-query'
import { createContext, use } from 'react'
import { PipelineRunNotFoundError } from '../../../api/errors.ts'
import { getPipelineRun, type PipelineRun } from '../../../api/pipeline-runs.ts'
import { isPipelineRunActive } from './run-view.ts'

export interface FollowedPipelineRun {
  orgSlug: string
  wsSlug: string
  pipelineRunId: string | null
  run: PipelineRun | null
  isLoading: boolean
  /** Nothing is known of it, since it could not be read. It is asked for again, unless it is gone. */
  hasFailed: boolean
}

const PIPELINE_RUN_POLL_MS = 2000

/** Reads a run again and again, until it is over or gone. A read that fails leaves what is known. */
export function usePipelineRunSnapshot(
  orgSlug: string,
  wsSlug: string,
  pipelineRunId: string | null,
): FollowedPipelineRun {
  const { data, isLoading, errorUpdateCount } = useQuery({
    queryKey: ['pipeline-run', orgSlug, wsSlug, pipelineRunId],
    queryFn: () => getPipelineRun(pipelineRunId!),
    enabled: pipelineRunId !== null,
    refetchInterval: ({ state: { data: last, error } }) =>
      error instanceof PipelineRunNotFoundError || (last && !isPipelineRunActive(last.status))
        ? false
        : PIPELINE_RUN_POLL_MS,
  })
  const hasFailed = !data && errorUpdateCount > 0
  return { orgSlug, wsSlug, pipelineRunId, run: data ?? null, isLoading: isLoading && !hasFailed, hasFailed }
}

/** The one run that the conversation of a card follows. */
export const PipelineRunContext = createContext<FollowedPipelineRun | null>(null)

export function useFollowedPipelineRun(): FollowedPipelineRun {
  const followed = use(PipelineRunContext)
  if (!followed) throw new Error('useFollowedPipelineRun must be used inside the conversation of a card')
  return followed
}
