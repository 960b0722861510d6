import type { PhaseTracking } from '../../../api/roadmap.ts'

export type PhaseState = 'executed' | 'next' | 'locked'

/** How far a project has opened its phases. Until the first one is, none is locked. */
export function phaseStateOf(tracking: PhaseTracking | undefined, index: number): PhaseState | undefined {
  if (!tracking?.executedPhases.length) return undefined
  if (tracking.executedPhases.includes(index)) return 'executed'
  return index === tracking.currentPhaseIndex + 1 ? 'next' : 'locked'
}
