import type { CockpitMission, PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { percentOf } from '../pilotage/modules.ts'

/** How many points of a hundred delivery may lie behind the time before it is said. */
const GRACE = 15

export interface SprintPace {
  /** Those still open, in the order that people gave them. */
  missions: CockpitMission[]
  deliveredPct: number
  elapsedPct: number
  daysLeft: number
  isBehind: boolean
}

/** How far a sprint has come. */
export function sprintPace(
  { id, dayNumber, totalDays }: NonNullable<PilotageDashboard['currentSprint']>,
  missions: readonly CockpitMission[],
): SprintPace {
  const own = missions.filter(({ sprintId }) => sprintId === id)
  const [total, done] = own.reduce(
    ([all, ended], { progress }) => [all + (progress?.totalCards ?? 0), ended + (progress?.doneCards ?? 0)],
    [0, 0],
  )
  const [deliveredPct, elapsedPct] = [percentOf(done, total), percentOf(dayNumber, totalDays)]
  return {
    missions: own.filter(({ status }) => status !== 'done').toSorted((one, other) => one.position - other.position),
    deliveredPct,
    elapsedPct,
    daysLeft: Math.max(0, totalDays - dayNumber),
    isBehind: total > 0 && deliveredPct < elapsedPct - GRACE,
  }
}
