/*
 * Filters deleted missions by project and sorts them into named groups for display.
 */
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import type { Project } from '../../../../api/projects.ts'
import { compareNames } from '../../../../core/names.ts'

export const EVERY_PROJECT = 'all'
/**
 * Shares the filter with real project ids, so neither constant may equal one.
 */
export const NO_PROJECT = '__none__'

interface TrashGroup {
  /** None: they belong to no project. */
  projectId: string | null
  name: string | null
  missions: CockpitMission[]
}

/**
 * A missing and an empty project id both count as no project.
 */
const isWanted = ({ linkedProjectId }: CockpitMission, filter: string) =>
  filter === EVERY_PROJECT || (filter === NO_PROJECT ? !linkedProjectId : linkedProjectId === filter)

/** Deleted missions by project, those without one last. */
export function groupTrash(
  missions: readonly CockpitMission[],
  projects: readonly Pick<Project, 'id' | 'name'>[],
  filter: string,
): TrashGroup[] {
  const wanted = missions.filter((mission) => isWanted(mission, filter))
  // The empty array drops missions without a project: ids `a`, none, `a` leave just `a`. Only
  // projects with a wanted mission get a group, so none of these is empty.
  const ids = new Set(wanted.flatMap(({ linkedProjectId }) => linkedProjectId || []))
  const groups = [...ids].map((projectId) => ({
    projectId,
    name: projects.find(({ id }) => id === projectId)?.name ?? projectId,
    missions: wanted.filter(({ linkedProjectId }) => linkedProjectId === projectId),
  }))
  // Kept out of the sort, as this group has no name to compare.
  const others = wanted.filter(({ linkedProjectId }) => !linkedProjectId)
  return [
    ...groups.toSorted((one, other) => compareNames(one.name, other.name)),
    ...(others.length ? [{ projectId: null, name: null, missions: others }] : []),
  ]
}
