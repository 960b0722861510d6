/*
 * Tallies missions per module in a single pass, and turns such tallies into whole percentages.
 */
import type { CockpitMission } from '../../../../api/pilotage-records.ts'

export interface ModuleGroup {
  /** Empty for the missions that belong to none. */
  module: string
  /**
   * Equals the sum of `done`, `inProgress`, `blocked` and `toLaunch`; `unassigned` cuts across
   * these.
   */
  total: number
  done: number
  inProgress: number
  blocked: number
  toLaunch: number
  unassigned: number
  /**
   * The first in the order of the input, not the most urgent one.
   */
  firstBlocked: CockpitMission | undefined
}

/** The missions of each module, in the order in which the modules first appear. */
export function groupByModule(missions: readonly CockpitMission[]): ModuleGroup[] {
  const groups = new Map<string, ModuleGroup>()
  for (const mission of missions) {
    // A missing module and an empty one end up in the same group.
    const module = mission.module ?? ''
    const none = { total: 0, done: 0, inProgress: 0, blocked: 0, toLaunch: 0, unassigned: 0, firstBlocked: undefined }
    const group: ModuleGroup = groups.get(module) ?? { module, ...none }
    // Setting a key again keeps its place in a `Map`, which preserves the order of first
    // appearance.
    groups.set(module, group)
    const { status } = mission
    group.total++
    if (status === 'done') group.done++
    else if (status === 'in_progress') group.inProgress++
    else if (status === 'blocked') group.blocked++
    else group.toLaunch++
    // Done missions without assignees don't count, since nobody has to take them on any more.
    if (status !== 'done' && mission.assignees.length === 0) group.unassigned++
    if (status === 'blocked') group.firstBlocked ??= mission
  }
  return [...groups.values()]
}

/**
 * An empty total gives 0 instead of `NaN`. Each share is rounded by itself: three parts of 1 in 3
 * give 33 each, 99 together.
 */
export const percentOf = (part: number, total: number) => (total > 0 ? Math.round((part / total) * 100) : 0)
