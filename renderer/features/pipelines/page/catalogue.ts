import { keepPreviousData, useIsFetching, useQuery, useQueryClient } from '@tanstack/react-query'
import { listPipelineRuns, type PipelineRun } from '../../../api/pipeline-runs.ts'
import type { PipelineStartConfig } from '../../../api/pipeline-steps.ts'
import { listPipelines, type Pipeline, type PipelineFilter } from '../../../api/pipelines.ts'
import { createGate } from '../../../core/gate.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { isTurning, isUnderWay } from '../runs/run-status.ts'

export const DEFAULT_WORKFLOW_SYSTEM_KEY = 'workspace_default_ai_workflow'
const RUNS_AT_ONCE = 6
const RUNS_FRESH_MS = 30_000
/** How often the open history looks how its running ones get on, and a row how its latest does. */
const RUNS_LOOK_MS = 5_000
const ROWS_LOOK_MS = 15_000

export interface PipelineCatalogueFilter {
  level: 'all' | 'workspace' | 'projects' | 'scopes'
  projectId: string
  scopeId: string
  dedicatedOnly: boolean
}
export const NO_FILTER: PipelineCatalogueFilter = { level: 'all', projectId: '', scopeId: '', dedicatedOnly: false }

export function listQuery({ level, projectId, scopeId, dedicatedOnly }: PipelineCatalogueFilter): PipelineFilter {
  if (level === 'all') return {}
  const flag = dedicatedOnly ? { dedicatedOnly } : {}
  if (level === 'projects' && projectId) return { projectId, ...flag }
  if (level === 'scopes' && scopeId) return { scopeId, ...flag }
  return { mode: level, ...flag }
}

/** What a run can't begin without, and what only a card can answer. */
export const missingRequiredInputs = ({ startConfig }: { startConfig?: PipelineStartConfig }) =>
  (startConfig?.inputs ?? []).filter((input) => {
    if (!input.required) return false
    if (input.type === 'agent') return true
    const { defaultValue } = input
    return (
      defaultValue === undefined || defaultValue === null || (typeof defaultValue === 'string' && !defaultValue.trim())
    )
  })

/** The workspace's own choice, else the workflow that came with it. */
export const defaultWorkflowId = (pipelines: readonly Pipeline[], chosen: string | null | undefined) =>
  chosen || (pipelines.find(({ systemKey }) => systemKey === DEFAULT_WORKFLOW_SYSTEM_KEY)?.id ?? null)

export function useCatalogue(orgSlug: string, wsSlug: string, filter: PipelineCatalogueFilter) {
  const t = useText()
  const queries = useQueryClient()
  const asked = listQuery(filter)
  const list = useQuery({
    queryKey: ['pipelines', orgSlug, wsSlug, asked],
    queryFn: () => listPipelines(orgSlug, wsSlug, asked),
    refetchOnMount: 'always',
    placeholderData: keepPreviousData,
  })
  return {
    pipelines: list.data ?? [],
    /** It answers this very filter. */
    isKnown: list.isSuccess && !list.isPlaceholderData,
    isLoading: list.isPending,
    isFetching: list.isFetching,
    error: list.error ? safeErrorMessage(list.error, t('pipelines.api.fetchError')) : '',
    async reload() {
      // Whoever comes back from a workflow may have tried it there.
      void queries.invalidateQueries({ queryKey: ['pipeline-runs', orgSlug, wsSlug] })
      await queries.invalidateQueries({ queryKey: ['pipelines', orgSlug, wsSlug] })
    },
  }
}

const runsKey = (orgSlug: string, wsSlug: string, pipelineId: string) => ['pipeline-runs', orgSlug, wsSlug, pipelineId]
const read = createGate(RUNS_AT_ONCE)

/** The runs of a workflow, newest first. Rows ask for them when they come into sight. */
export const usePipelineRuns = (orgSlug: string, wsSlug: string, pipeline: Pipeline, isFresh = false) =>
  useQuery({
    queryKey: runsKey(orgSlug, wsSlug, pipeline.id),
    queryFn: () => read(() => listPipelineRuns(orgSlug, wsSlug, pipeline.id)),
    enabled: isFresh || (pipeline._count?.runs ?? 0) > 0,
    staleTime: ({ state }) => (isFresh || isUnderWay(state.data?.[0]?.status ?? '') ? 0 : RUNS_FRESH_MS),
    refetchOnMount: isFresh ? 'always' : true,
    refetchInterval({ state }) {
      if (isFresh) return state.data?.some(({ status }) => isTurning(status)) && RUNS_LOOK_MS
      return isTurning(state.data?.[0]?.status ?? '') && ROWS_LOOK_MS
    },
  })

/** How many of the latest runs that are known go on or wait for somebody. */
export function useAttentionCount(orgSlug: string, wsSlug: string, pipelines: readonly Pipeline[]) {
  'use no memo'
  const queries = useQueryClient()
  // Counted anew with every answer.
  useIsFetching({ queryKey: ['pipeline-runs', orgSlug, wsSlug] })
  const latest = (id: string) => queries.getQueryData<PipelineRun[]>(runsKey(orgSlug, wsSlug, id))?.[0]
  return pipelines.filter(({ id }) => isUnderWay(latest(id)?.status ?? '')).length
}

const isDone = ({ status }: { status: string }) => status === 'completed' || status === 'skipped'

/** How far a run has come, by its own steps: a loop repeats some, and the workflow may have changed since. */
export function runProgress(run: PipelineRun, pipeline: Pipeline) {
  const steps = run.definitionSnapshot?.steps ?? run.pipeline?.steps ?? pipeline.steps
  const latest = new Map((run.stepResults ?? []).map((result) => [result.stepIndex, result]))
  const results = [...latest.values()].filter(({ stepIndex }) => stepIndex >= 0 && stepIndex < steps.length)
  const done = results.filter(isDone).length
  return {
    total: steps.length,
    done,
    skipped: results.filter(({ status }) => status === 'skipped').length,
    percent: steps.length ? Math.round((done / steps.length) * 100) : 0,
    error: (run.stepResults ?? []).find(({ error }) => error)?.error ?? null,
  }
}
