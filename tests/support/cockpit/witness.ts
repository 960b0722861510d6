import type { ShownView } from '../../../renderer/features/cockpit/state/surroundings.ts'
import type { CockpitLayout } from '../../../renderer/api/cockpit-views.ts'
import type { Stored } from './scripted-cloud.ts'

const idsOf = (layout: CockpitLayout | undefined) => (layout?.items ?? []).map(({ i }) => i)
const without = (ids: string[], others: string[]) => ids.filter((id) => !others.includes(id))

/** Sees every widget that is made, saved and spoken of, and knows which of them went without a word. */
export function createWitness() {
  const made: string[] = []
  const everStored = new Set(['first'])
  /** May be missing: its author was told, or somebody who saw it took it away. */
  const excused = new Set<string>()
  /** What people who put their own layout back take away with open eyes, by person and view. */
  const replacing = new Map<string, string[]>()
  const faults: string[] = []

  return {
    faults,
    makes: (id: string) => void made.push(id),

    stored({ viewId, by, before, after, isRestore }: Stored) {
      const allowed = replacing.get(`${by.split(' ')[0]} ${viewId}`) ?? []
      for (const id of without(idsOf(before), idsOf(after))) {
        if (!isRestore && !allowed.includes(id)) faults.push(`${by} covered ${id} without having seen it`)
        excused.add(id)
      }
      for (const id of idsOf(after)) {
        everStored.add(id)
        excused.delete(id)
      }
    },

    isTold(lost: CockpitLayout) {
      for (const id of idsOf(lost)) excused.add(id)
    },
    putsBack(person: string, viewId: string, shown: CockpitLayout, mine: CockpitLayout) {
      const place = `${person} ${viewId}`
      const replaced = without(idsOf(shown), idsOf(mine))
      replacing.set(place, [...(replacing.get(place) ?? []), ...replaced])
      for (const id of replaced) excused.add(id)
      for (const id of idsOf(mine)) excused.delete(id)
    },

    sees(person: string, views: readonly ShownView[]) {
      for (const { id, saveStatus, layout } of views) {
        if (saveStatus === 'saving' || saveStatus === 'error') continue
        replacing.delete(`${person} ${id}`)
        if (idsOf(layout).some((one) => !everStored.has(one))) faults.push(`${person} reads "saved" and it is not`)
      }
    },

    /** What is neither there at the end nor was spoken of is lost. */
    ends(layouts: (CockpitLayout | undefined)[]) {
      for (const id of without(made, [...layouts.flatMap(idsOf), ...excused])) faults.push(`${id} is gone`)
      return { faults, edits: made.length }
    },
  }
}
