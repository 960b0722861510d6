/*
 * Groups missions by module for two widgets: one counts people and agents, the other measures
 * size. Both fill their rows through byModule and limit what is shown to MOST entries.
 */
import type { CockpitMission } from '../../../../api/pilotage-records.ts'

export const NO_MODULE = '—'

/** People write modules themselves, so that any word can be one. */
function byModule<Row>(
  missions: readonly CockpitMission[],
  empty: () => Row,
  add: (row: Row, of: CockpitMission) => void,
) {
  // A Map keeps names such as __proto__ apart from built-in properties, which a plain object
  // wouldn't.
  const modules = new Map<string, Row>()
  for (const mission of missions) {
    const name = mission.module || NO_MODULE
    // The row is changed in place by add, so empty has to return a new object on each call.
    const row = modules.get(name) ?? empty()
    modules.set(name, row)
    add(row, mission)
  }
  return [...modules].map(([name, row]) => ({ name, ...row }))
}

const MOST = 8

/** How many people and how many agents work on each module, most people first. */
export function deliveryMix(missions: readonly CockpitMission[]) {
  const rows = byModule(
    missions,
    () => ({ human: 0, agent: 0, blocked: 0 }),
    (row, { assignees, status }) => {
      for (const { isAgent } of assignees) row[isAgent ? 'agent' : 'human']++
      if (status === 'blocked') row.blocked++
    },
  )
    .filter(({ human, agent }) => human + agent > 0)
    .toSorted((one, other) => other.human - one.human || other.agent - one.agent)
    .slice(0, MOST)
  // Summed after the cut, so the share covers only the rows that are returned.
  const agents = rows.reduce((sum, { agent }) => sum + agent, 0)
  const all = rows.reduce((sum, { human, agent }) => sum + human + agent, 0)
  return { rows, agentShare: all ? Math.round((agents / all) * 100) : 0 }
}

export const OTHER_MODULES = '__other__'
const COUNTS = ['cards', 'count', 'blocked', 'inProgress', 'done'] as const
type Counts = Record<(typeof COUNTS)[number], number>
const noCounts = (): Counts => ({ cards: 0, count: 0, blocked: 0, inProgress: 0, done: 0 })

/** The modules by their cards, or by their missions as long as there are no cards. */
export function moduleSizes(missions: readonly CockpitMission[]) {
  const all = byModule(missions, noCounts, (row, { progress, status }) => {
    row.cards += progress?.totalCards ?? 0
    row.count++
    if (status === 'blocked') row.blocked++
    if (status === 'in_progress') row.inProgress++
    if (status === 'done') row.done++
  })
  // One card anywhere switches all modules to cards, and modules without cards then drop out of
  // the sized list.
  const useCards = all.some(({ cards }) => cards > 0)
  const sizeOf = ({ cards, count }: Counts) => (useCards ? cards : count)
  const sized = all.filter((row) => sizeOf(row) > 0).toSorted((one, other) => sizeOf(other) - sizeOf(one))
  // With 10 modules, the first 7 stay and the last 3 are merged, which makes 8 entries. Exactly 8
  // modules stay as they are.
  const rest = sized.length > MOST ? sized.slice(MOST - 1) : []
  const others = noCounts()
  for (const row of rest) for (const key of COUNTS) others[key] += row[key]
  const shown = rest.length ? [...sized.slice(0, MOST - 1), { name: OTHER_MODULES, ...others }] : sized
  // The total includes the merged modules, and blocked also counts modules that have no size.
  return {
    useCards,
    modules: shown.map((row) => ({ ...row, size: sizeOf(row) })),
    total: sized.reduce((sum, row) => sum + sizeOf(row), 0),
    blocked: all.reduce((sum, row) => sum + row.blocked, 0),
  }
}
