import type { CockpitMission } from '../../../../api/pilotage-records.ts'

export const DEPENDENCY_VIEWS = ['blocking', 'blocked'] as const
export type DependencyView = (typeof DEPENDENCY_VIEWS)[number]

const MOST_LINKED = 5
const COUNTS = { blocking: 'blockingCount', blocked: 'blockedByCount' } as const
const LINKS = { blocking: 'blockingIds', blocked: 'blockedByIds' } as const

export interface Dependency {
  mission: CockpitMission
  count: number
  linked: CockpitMission[]
  /** How many are not among those named. */
  more: number
}

/** The open missions that hold up others, or that wait for others: those with the most of them first. */
export function listDependencies(missions: readonly CockpitMission[], view: DependencyView): Dependency[] {
  const known = new Map(missions.map((mission) => [mission.id, mission]))
  const countOf = (mission: CockpitMission) => mission[COUNTS[view]]
  return missions
    .filter((mission) => mission.status !== 'done' && countOf(mission) > 0)
    .toSorted((one, other) => countOf(other) - countOf(one))
    .map((mission) => {
      const linked = (mission[LINKS[view]] ?? []).flatMap((id) => known.get(id) ?? []).slice(0, MOST_LINKED)
      return { mission, count: countOf(mission), linked, more: Math.max(0, countOf(mission) - linked.length) }
    })
}
