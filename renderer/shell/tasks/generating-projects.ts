import { useOptionalAiTasks } from '../../contexts/ai-tasks.tsx'

/** The projects on which an agent works right now. */
export const useGeneratingProjects = (): ReadonlySet<string> =>
  new Set(
    useOptionalAiTasks()?.tasks.flatMap(({ status, projectId }) =>
      status === 'running' && projectId ? [projectId] : [],
    ),
  )
