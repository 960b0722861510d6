import { generateProjectRoadmap, getProjectRoadmap, type ProjectRoadmap } from '../../../api/roadmap.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { isSame } from '../../../core/is-same.ts'
import { storesByPlace } from '../../../core/kept-stores.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { useStore } from '../../../core/store.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import type { RoadmapPlace } from './place.ts'
import { changeEditDraft } from './edit-draft.ts'

const IDLE = { isGenerating: false, error: '' }
const proposalOf = storesByPlace(() => IDLE)

/** A cloud may store what it proposes at once: then the next save goes over that, and not over `before`. */
async function revisionOf(
  { phases, revision }: ProjectRoadmap,
  { orgSlug, wsSlug, projectId }: RoadmapPlace,
  before: number | undefined,
) {
  if (revision !== undefined) return revision
  const stored = await lookBriefly(getProjectRoadmap(orgSlug, wsSlug, projectId))
  return stored && isSame(stored.phases, phases) ? stored.revision : before
}

/** What the AI is asked for, and whether it is at work. What it proposes opens in the editor. */
export function useProposal(place: RoadmapPlace) {
  const { orgSlug, wsSlug, projectId } = place
  const store = proposalOf(projectId)
  const [direction, setDirection] = useSessionDraft(`roadmap-direction:${projectId}`)
  return {
    ...useStore(store),
    direction,
    setDirection,
    forgetError: () => store.set((now) => ({ ...now, error: '' })),
    /** Over this revision of the roadmap. Says whether there is a proposal. */
    async generate(revision: number | undefined) {
      if (store.get().isGenerating) return false
      store.set({ isGenerating: true, error: '' })
      try {
        const proposed = await generateProjectRoadmap(orgSlug, wsSlug, projectId, direction.trim() || undefined)
        const proposedRevision = await revisionOf(proposed, place, revision)
        // Who has signed out leaves nothing behind for the next person.
        if (proposalOf(projectId) !== store) return false
        changeEditDraft(projectId, { mode: 'edit', phases: proposed.phases, revision: proposedRevision })
        setDirection('')
        store.set(IDLE)
        return true
      } catch (problem) {
        store.set({ isGenerating: false, error: safeErrorMessage(problem, text('roadmapView.unknownError')) })
        return false
      }
    },
  }
}
export type Proposal = ReturnType<typeof useProposal>
