import { useEffect, useEffectEvent, useRef } from 'react'
import { getPipelineRun } from '../../api/pipeline-runs.ts'
import type { AiTask } from '../../contexts/ai-tasks/task.ts'
import { useOptionalAiTasks } from '../../contexts/ai-tasks.tsx'
import { aiTaskPipelineRunId, lacksRunTitle } from './task-texts.ts'

/** Gives the pipeline runs among the shown tasks their names, asking once for each. */
export function usePipelineRunTitles(open: boolean, tasks: AiTask[]) {
  const asked = useRef(new Set<string>())
  const updateTask = useOptionalAiTasks()?.updateTask
  const nameless = tasks.filter(lacksRunTitle)

  const askFor = useEffectEvent(async (task: AiTask) => {
    const runId = aiTaskPipelineRunId(task)
    if (!runId || asked.current.has(runId)) return
    asked.current.add(runId)
    const run = await getPipelineRun(runId).catch(() => null)
    const subjectTitle = run?.card?.title?.trim() || run?.pipeline?.name || run?.project?.name
    if (!subjectTitle) return
    const projectId = run?.projectId ?? task.projectId
    // Nothing happened to the task itself, so it keeps its time.
    const { updatedAt } = task
    updateTask?.(task.id, { subjectTitle, ...(projectId && { projectId }), ...(updatedAt && { updatedAt }) })
  })
  const key = nameless.map(({ id }) => id).join()
  useEffect(() => {
    if (open && key) for (const task of nameless) void askFor(task)
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- the key stands for the tasks
  }, [open, key])
}
