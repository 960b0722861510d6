/*
 * Orders missions by one of three modes: each gives a mission a number, lower numbers come first,
 * and `position` breaks ties.
 */
import type { CockpitMission, CockpitMissionStatus } from '../../../../api/pilotage-records.ts'

export const MISSION_SORTS = ['position', 'blocked-first', 'progress'] as const
export type MissionSort = (typeof MISSION_SORTS)[number]

const RANKS: Record<CockpitMissionStatus, number> = { blocked: 0, in_progress: 2, to_launch: 3, done: 4 }

/**
 * Having blockers lifts a mission by one: `in_progress` goes from 2 to 1, still behind a plain
 * `blocked` at 0. An unknown status ranks last with 5.
 */
const rankOf = ({ status, blockedByCount }: CockpitMission) => (RANKS[status] ?? 5) - (blockedByCount > 0 ? 1 : 0)
const completionOf = ({ status, todoCount, todoDoneCount }: CockpitMission) =>
  todoCount > 0 ? todoDoneCount / todoCount : status === 'done' ? 1 : 0.5

export function sortMissions(missions: readonly CockpitMission[], by: MissionSort): CockpitMission[] {
  // For `position` all values are equal, which leaves the order to the tie-break.
  const value = { position: () => 0, 'blocked-first': rankOf, progress: completionOf }[by]
  return missions.toSorted((one, other) => value(one) - value(other) || one.position - other.position)
}
