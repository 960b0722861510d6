import type { DashboardRoadmapEntry } from '../../cockpit/public.ts'

/** The pinned project first, the others as they were. */
export function withPinnedFirst(entries: readonly DashboardRoadmapEntry[], pinnedId: string | null) {
  const pinned = entries.find(({ projectId }) => projectId === pinnedId)
  return pinned ? [pinned, ...entries.filter((entry) => entry !== pinned)] : entries
}

/** Each phase of a roadmap, how it stands and how many of its deliverables are there. */
export function phasesOf({ roadmap, phaseTracking, progress }: DashboardRoadmapEntry) {
  const currentIndex = phaseTracking?.currentPhaseIndex ?? 0
  return (roadmap?.phases ?? []).map((phase, at) => ({
    ...phase,
    isCurrent: at === currentIndex,
    state: phaseTracking?.executedPhases.includes(at)
      ? ('executed' as const)
      : at === currentIndex
        ? ('current' as const)
        : ('upcoming' as const),
    progress: progress?.phases.find(({ phaseId }) => phaseId === phase.id),
  }))
}
export type ShownPhase = ReturnType<typeof phasesOf>[number]
