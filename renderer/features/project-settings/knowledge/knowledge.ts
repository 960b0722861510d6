import { useQuery } from '@tanstack/react-query'
import { getProjectKnowledge, saveProjectKnowledge, type ProjectKnowledgeEntry } from '../../../api/projects.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useProjectData } from '../../projects/public.ts'

type Entries = readonly ProjectKnowledgeEntry[]

/** The list with one insight written by hand; all others stay as they are. */
export function withInsight(entries: Entries, key: string, insight: string): Entries {
  const written = { key, insight, source: 'manual' }
  if (!entries.some((entry) => entry.key === key)) return [...entries, written]
  return entries.map((entry) => (entry.key === key ? { ...entry, ...written } : entry))
}

let lastSave: Promise<unknown> = Promise.resolve()
/** The cloud takes the whole list, so one save waits for the other. */
const inTurn = <Result>(save: () => Promise<Result>): Promise<Result> => {
  const turn = lastSave.then(save, save)
  lastSave = turn.catch(() => {})
  return turn
}

/** What is known about the project. Nothing can be written before it has been read. */
export function useKnowledge() {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { editProject } = useProjectAbilities()
  const at = [orgSlug, wsSlug, projectId] as const
  const queryKey = ['project-knowledge', ...at]
  const { data, error, isFetching, refetch } = useQuery({
    queryKey,
    queryFn: () => getProjectKnowledge(...at),
    refetchOnMount: 'always',
  })
  const list = useLiveList<Entries>(queryKey)
  return {
    entries: data,
    error,
    isFetching,
    refetch,
    /** Changes one insight in the list as it is by now: others may have written meanwhile. */
    save:
      editProject && data
        ? (key: string, insight: string) =>
            inTurn(async () => {
              const saved = await saveProjectKnowledge(
                ...at,
                withInsight(await getProjectKnowledge(...at), key, insight),
              )
              list.change(() => saved)
            })
        : undefined,
  }
}
