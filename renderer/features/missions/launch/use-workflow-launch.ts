import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { recoverPipelineRun, runResolvedPipeline } from '../../../api/pipeline-runs.ts'
import type { WorkflowInputValue } from '../../../api/pipeline-steps.ts'
import { previewResolvedPipeline, savePipelineCardConfiguration } from '../../../api/pipelines.ts'
import { meaningOf, safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text, useText } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { createSaveLine } from '../../../core/save-line.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { useCardDetail } from '../../cards/public.ts'
import { usePipelineRunSnapshot } from '../pipeline/followed-run.ts'
import { isPipelineRunActive } from '../pipeline/run-view.ts'
import { mergeWorkflowInputValues, validateWorkflowInputValue, workflowLaunchIssues } from './values.ts'

const TYPING_MS = 600

export type LaunchAction = 'launch' | 'retry_same' | 'replace_agent' | 'stop'

/** The workflow that works on the open card: what it starts with, and its run. */
export function useWorkflowLaunch() {
  const t = useText()
  const { card, project } = useCardDetail()
  const { orgSlug, wsSlug, projectId, scopeId } = project
  const where = { cardId: card.id, projectId, ...(scopeId && { scopeId }) }
  const asked = useQuery({
    queryKey: ['workflow-launch', orgSlug, wsSlug, projectId, scopeId, card.id],
    queryFn: () => previewResolvedPipeline(orgSlug, wsSlug, where),
    refetchOnMount: 'always',
  })
  const answer = asked.data
  // What was known stays while a new answer can't be had.
  const [known, setKnown] = useState(answer?.status === 'ok' ? answer.preview : null)
  const preview = answer?.status === 'ok' ? answer.preview : answer?.status === 'none' ? null : known
  if (preview !== known) setKnown(preview)

  /** Answers of this person that the cloud doesn't have yet. */
  const [changed, setChanged] = useState<readonly WorkflowInputValue[] | null>(null)
  const [saver] = useState(createSaveLine)
  const [startedId, setStartedId] = useState<string | null>(null)
  const [action, setAction] = useState<LaunchAction | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  // The last answers are saved as the card is left.
  const tellUnsaved = useFailureNews(setFailure, t('pipelines.start.workflowInputs'))
  const values = preview ? mergeWorkflowInputValues(preview, changed ?? undefined) : []

  const runId = startedId ?? preview?.activeRun?.id ?? null
  const { run, hasFailed } = usePipelineRunSnapshot(orgSlug, wsSlug, runId)
  const status = run?.status ?? preview?.activeRun?.status ?? null
  const isOver = run !== null && !isPipelineRunActive(run.status)
  /** The run that goes on. */
  const activeId = isOver ? null : runId
  const activeStatus = isOver ? null : status
  const readAgain = useEffectEvent(() => void asked.refetch().then(() => setStartedId(null)))
  useEffect(() => {
    if (isOver) readAgain()
  }, [isOver])

  const attempt = async (name: LaunchAction, fallback: TextKey, work: () => Promise<unknown>) => {
    if (action) return false
    setAction(name)
    setFailure(null)
    const failed = await work().then(
      () => null,
      (error: unknown) => ({ meaning: meaningOf(error), words: safeErrorMessage(error, text(fallback)) }),
    )
    const now = (await lookBriefly(asked.refetch()))?.data
    // An answer that got lost says nothing about the run: the run itself does. So it does when a colleague was quicker,
    // but never that it is with the agent whom this person chose.
    const mayBeDone = failed?.meaning === 'unanswered' || (failed?.meaning === 'overtaken' && name !== 'replace_agent')
    const hasMoved = now?.status === 'ok' && (now.preview.activeRun?.status ?? null) !== activeStatus
    const isDone = !failed || (mayBeDone && hasMoved)
    setFailure(isDone ? null : failed.words)
    setAction(null)
    return isDone
  }
  /** All answers as they are now, with those that this person gave: what colleagues have answered meanwhile stays. */
  const withNewest = async (given: readonly WorkflowInputValue[]) => {
    const newest = await previewResolvedPipeline(orgSlug, wsSlug, where)
    if (newest.status === 'ok') {
      // Once another workflow applies, its answers are no answers to these questions.
      const isSame = newest.preview.resolvedPipelineId === preview!.resolvedPipelineId
      return mergeWorkflowInputValues(isSame ? newest.preview : preview!, given)
    }
    throw newest.status === 'error' ? new UserFacingError(newest.message) : new Error('No workflow applies any more.')
  }
  /** What the cloud says of an answer is out of date once somebody has given another one. */
  const isNew = (inputId: string) => {
    const given = changed?.find((value) => value.inputId === inputId)
    return given !== undefined && given.value !== preview?.values.find((value) => value.inputId === inputId)?.value
  }
  const blockers = preview?.blockers.filter(({ inputId }) => !inputId || !isNew(inputId)) ?? []
  const issues = preview ? workflowLaunchIssues({ ...preview, blockers }, values, t) : []

  /** The newest answers, until the person pauses. */
  const waiting = useRef<{ timer: ReturnType<typeof setTimeout>; save: () => Promise<void> }>(null)
  const saveNow = async () => {
    const { current } = waiting
    waiting.current = null
    clearTimeout(current?.timer)
    await current?.save()
  }
  const leave = useEffectEvent(() => void saveNow())
  useEffect(() => () => leave(), [])
  return {
    isLoading: asked.isLoading,
    hasNone: answer?.status === 'none',
    preview,
    values,
    issues,
    run: isOver ? null : run,
    /** Of the run that goes on; null without one. */
    status: activeStatus,
    runId: activeId,
    action,
    error:
      failure ??
      (answer?.status === 'error' ? answer.message : null) ??
      (activeId && hasFailed ? t('pipelines.launch.runLoadError') : null),
    retry: () => void asked.refetch(),
    canEdit: preview?.canModifyConfiguration === true && !activeId,
    canLaunch: preview?.canLaunch === true && !issues.length && !activeId && !action,
    /** An answer counts at once, and is kept for this card with the next pause. */
    change(value: WorkflowInputValue) {
      if (!preview?.canModifyConfiguration) return
      const { resolvedPipelineId, definitionVersion: expectedDefinitionVersion } = preview
      const given = [...(changed ?? []).filter(({ inputId }) => inputId !== value.inputId), value]
      setChanged(given)
      setFailure(null)
      clearTimeout(waiting.current?.timer)
      waiting.current = null
      // Half a number is none yet.
      const problem = value.type !== 'agent' && validateWorkflowInputValue({ type: value.type, required: false }, value)
      if (problem) return
      const save = async () => {
        try {
          await savePipelineCardConfiguration(orgSlug, wsSlug, resolvedPipelineId, card.id, {
            expectedDefinitionVersion,
            inputValues: await withNewest(given),
          })
          if (!saver.isLast()) return
          await asked.refetch()
          setChanged((now) => now?.filter((one) => !given.includes(one)) ?? null)
        } catch (error) {
          tellUnsaved(safeErrorMessage(error, text('pipelines.launch.saveError')))
        }
      }
      waiting.current = { timer: setTimeout(() => void saveNow(), TYPING_MS), save: () => saver.save(save) }
    },
    launch: () =>
      attempt('launch', 'pipelines.launch.launchError', async () => {
        await saveNow()
        const inputValues = await withNewest(changed ?? [])
        const order = { ...where, expectedDefinitionVersion: preview!.definitionVersion, inputValues }
        setStartedId((await runResolvedPipeline(orgSlug, wsSlug, order)).runId)
      }),
    recover: (name: Exclude<LaunchAction, 'launch'>, replacementAgentId?: string) =>
      attempt(name, 'pipelines.launch.recoveryError', () =>
        recoverPipelineRun(runId!, { action: name, ...(replacementAgentId && { replacementAgentId }) }),
      ),
  }
}

export type WorkflowLaunch = ReturnType<typeof useWorkflowLaunch>
