/*
 * Reduces a roadmap entry to its phases, one state for each, the index of the current phase and
 * the accepted percentage. Missing parts give empty or absent results instead of an error.
 */
import type { DashboardRoadmapEntry } from '../../widget-data.ts'

export type PhaseState = 'done' | 'current' | 'todo'

/** How far a project's roadmap is: what people work on by the boards, else by where its cards stand. */
export function summarizeRoadmap({ roadmap, progress, phaseTracking }: DashboardRoadmapEntry) {
  const phases = roadmap?.phases ?? []
  // Without executed phases the tracked index is ignored, and -1 leaves the choice to the progress
  // data.
  const tracked = phaseTracking?.executedPhases.length ? phaseTracking.currentPhaseIndex : -1
  const isAccepted = (phaseId: string) =>
    progress?.phases.find((phase) => phase.phaseId === phaseId)?.acceptedPercent === 100
  // The first phase not fully accepted, or -1 when all of them are.
  const open = phases.findIndex(({ id }) => !isAccepted(id))
  const hasBegun = progress?.phases.some(({ total }) => total > 0) ?? false
  const focus = progress?.focusPhaseId
    ? phases.findIndex(({ id }) => id === progress.focusPhaseId)
    : hasBegun
      ? open
      : -1
  // Tracking wins, then the named focus phase, then the first open phase once any phase has cards.
  const currentIndex = tracked >= 0 ? tracked : focus
  // Current is tested first, so a fully accepted phase can still be the current one.
  const states = phases.map(({ id }, n): PhaseState =>
    n === currentIndex ? 'current' : isAccepted(id) ? 'done' : 'todo',
  )
  const accepted = progress && (progress.acceptedPercent ?? Math.round(progress.globalProgress))
  return { phases, states, currentIndex, accepted, counts: progress?.counts, coverage: progress?.coverage }
}
