import { useQuery } from '@tanstack/react-query'
import {
  getProjectPhaseTracking,
  getProjectRoadmap,
  getProjectRoadmapProgress,
  saveProjectRoadmap,
  type PhaseTracking,
  type ProjectRoadmap,
  type RoadmapPhase,
  type RoadmapProgress,
} from '../../../api/roadmap.ts'
import { isSame } from '../../../core/is-same.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { warnFailure } from '../../../core/warnings.ts'
import type { RoadmapPlace } from './place.ts'

/** Null leaves everything as it is. */
export type PhasesChange = (phases: readonly RoadmapPhase[]) => RoadmapPhase[] | null

/** The roadmap of a project, how far its cards are, and which of its phases are open. */
export function useRoadmap({ orgSlug, wsSlug, projectId }: RoadmapPlace) {
  const at = [orgSlug, wsSlug, projectId] as const
  const keys = {
    roadmap: ['project-roadmap', ...at],
    tracking: ['phase-tracking', ...at],
    progress: ['roadmap-progress', ...at],
  }
  const roadmap = useQuery({ queryKey: keys.roadmap, queryFn: () => getProjectRoadmap(...at) })
  const tracking = useQuery({ queryKey: keys.tracking, queryFn: () => getProjectPhaseTracking(...at) })
  const progress = useQuery({ queryKey: keys.progress, queryFn: () => getProjectRoadmapProgress(...at) })
  const shownRoadmap = useLiveList<ProjectRoadmap>(keys.roadmap)
  const shownTracking = useLiveList<PhaseTracking>(keys.tracking)
  const shownProgress = useLiveList<RoadmapProgress>(keys.progress)

  /**
   * Saves over the revision that the edit began with. When that is refused, the newest roadmap is read before the
   * refusal is passed on; `onRefused` gets its revision.
   */
  async function saveRoadmapPhases(
    phases: RoadmapPhase[],
    expectedRevision: number | undefined,
    onRefused?: (revision: number | undefined, problem: unknown) => void,
  ): Promise<ProjectRoadmap> {
    try {
      const saved = await saveProjectRoadmap(...at, { phases, expectedRevision })
      shownRoadmap.change((now) => ({ ...now, ...saved }), { isWhole: true })
      return saved
    } catch (problem) {
      try {
        const newest = await getProjectRoadmap(...at)
        shownRoadmap.change(() => newest, { isWhole: true })
        // Only the answer to the save got lost.
        if (isSame(newest.phases, phases)) return newest
        onRefused?.(newest.revision, problem)
      } catch (error) {
        warnFailure('reading the roadmap again after a rejected save', error)
      }
      throw problem
    }
  }

  return {
    roadmap,
    tracking,
    progress,
    reloadRoadmap: shownRoadmap.reload,
    reloadTracking: shownTracking.reload,
    reloadProgress: shownProgress.reload,
    saveRoadmapPhases,
    /** A small change is laid over what the cloud has now: no event tells of what others have stored. */
    async changeRoadmapPhases(change: PhasesChange) {
      const newest = await getProjectRoadmap(...at)
      shownRoadmap.change(() => newest, { isWhole: true })
      const phases = change(newest.phases)
      if (phases) await saveRoadmapPhases(phases, newest.revision)
    },
  }
}

export type RoadmapData = ReturnType<typeof useRoadmap>
