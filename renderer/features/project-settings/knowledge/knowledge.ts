import { useQuery } from '@tanstack/react-query'
import { getProjectKnowledge, saveProjectKnowledge, type ProjectKnowledgeEntry } from '../../../api/projects.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { oneByOne } from '../../../core/one-by-one.ts'
import { useProjectData } from '../../projects/public.ts'

type Entries = readonly ProjectKnowledgeEntry[]

/**
 * The list with one insight written by hand, in the place of what it said `before`; all others stay as they are. Several
 * may be about the same subject.
 */
export function withInsight(entries: Entries, key: string, insight: string, before?: string): Entries {
  const written = { key, insight, source: 'manual' }
  const about = entries.filter((entry) => entry.key === key)
  const saying = (words: string | undefined) => about.find((entry) => entry.insight === words)
  // Also when a save arrived and its answer got lost. What somebody has rewritten meanwhile stays beside it.
  const changed = saying(before) ?? saying(insight)
  return changed
    ? entries.map((entry) => (entry === changed ? { ...entry, ...written } : entry))
    : [...entries, written]
}

/** The cloud takes the whole list, so one save waits for the other. */
const inTurn = oneByOne()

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
        ? (key: string, insight: string, before?: string) =>
            inTurn(at.join('/'), async () => {
              const saved = await saveProjectKnowledge(
                ...at,
                withInsight(await getProjectKnowledge(...at), key, insight, before),
              )
              list.change(() => saved)
            })
        : undefined,
  }
}
