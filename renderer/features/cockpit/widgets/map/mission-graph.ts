/*
 * Turns the blocking relations of unfinished missions into a picture with fixed coordinates. Edges
 * are collected first, then what each mission reaches, and from that come circles, depths and the
 * critical chain. Depth picks the column and the order within a column picks the height.
 */
import type { CockpitMission } from '../../../../api/pilotage-records.ts'

export interface GraphNode {
  mission: CockpitMission
  /** How many others wait for it, directly or not. */
  blast: number
  isCyclic: boolean
  isCritical: boolean
  neighbours: ReadonlySet<string>
  /**
   * The centre of the disc, in the units of GRAPH and not in pixels.
   */
  x: number
  y: number
  radius: number
  /** The height that is its own in its column. */
  room: number
}
export interface GraphEdge {
  from: string
  to: string
  isCritical: boolean
}

export const GRAPH = { width: 320, height: 220 }
const [LEFT, WIDTH, TOP, HEIGHT] = [28, 264, 20, 180]
const MOST_COLUMNS = 7

/** Who blocks whom among the missions that aren't finished, each relation once. */
function edgesOf(missions: ReadonlyMap<string, CockpitMission>) {
  const edges = new Map<string, [from: string, to: string]>()
  const add = (from: string, to: string) => {
    // Both missions may list the same relation, and the shared key makes it one edge. Ids of
    // finished or unknown missions are dropped here, so later lookups by id succeed.
    if (from !== to && missions.has(from) && missions.has(to)) edges.set(`${from} ${to}`, [from, to])
  }
  for (const { id, blockingIds = [], blockedByIds = [] } of missions.values()) {
    for (const other of blockingIds) add(id, other)
    for (const other of blockedByIds) add(other, id)
  }
  return [...edges.values()]
}

const noOne: ReadonlySet<string> = new Set()

function reachable(from: string, next: ReadonlyMap<string, ReadonlySet<string>>) {
  const found = new Set<string>()
  const open = [...(next.get(from) ?? noOne)]
  // The start isn't marked as found up front. It ends up in the result only if a path leads back
  // to it, which is what isCyclic tests.
  for (let id = open.pop(); id !== undefined; id = open.pop()) {
    if (found.has(id)) continue
    found.add(id)
    open.push(...(next.get(id) ?? noOne))
  }
  return found
}

/** The missions that block each other, from left to right, with the chain that holds up most. */
export function missionGraph(all: readonly CockpitMission[]) {
  const missions = new Map(all.filter(({ status }) => status !== 'done').map((mission) => [mission.id, mission]))
  const edges = edgesOf(missions)
  if (!edges.length) return null
  const ids = [...new Set(edges.flat())]
  const after = new Map(ids.map((id) => [id, new Set<string>()]))
  const before = new Map(ids.map((id) => [id, new Set<string>()]))
  for (const [from, to] of edges) {
    after.get(from)!.add(to)
    before.get(to)!.add(from)
  }
  const reach = new Map(ids.map((id) => [id, reachable(id, after)]))
  const isCircle = (one: string, other: string) => reach.get(one)!.has(other) && reach.get(other)!.has(one)
  const isCyclic = (id: string) => reach.get(id)!.has(id)

  // Missions that wait for each other share one depth: what follows them comes after the whole circle.
  const depths = new Map<string, number>()
  const depthOf = (id: string): number => {
    const known = depths.get(id)
    if (known !== undefined) return known
    const circle = ids.filter((other) => other === id || isCircle(id, other))
    // Blockers within the circle are left out, or depthOf would call itself without end. With a
    // and b blocking each other, b blocking c and c blocking d, the depths are 0, 0, 1 and 2.
    const blockers = circle.flatMap((one) => [...before.get(one)!]).filter((blocker) => !circle.includes(blocker))
    const depth = blockers.length ? 1 + Math.max(...blockers.map(depthOf)) : 0
    for (const one of circle) depths.set(one, depth)
    return depth
  }
  const deepest = Math.max(...ids.map(depthOf))

  const critical = new Set<string>()
  const criticalEdges = new Set<string>()
  let at = ids.find((id) => depthOf(id) === deepest)
  while (at !== undefined) {
    const current = at
    critical.add(current)
    // Walks back from a deepest mission, each time to a direct blocker exactly one depth lower,
    // until there is none.
    at = [...before.get(current)!].find((id) => depthOf(id) === depthOf(current) - 1)
    if (at !== undefined) criticalEdges.add(`${at} ${current}`)
  }

  // Depths from 6 on share the last column. If all depths are 0, this is 0 and the nodes stand in
  // the middle, which avoids a division by zero.
  const columns = Math.min(MOST_COLUMNS - 1, deepest)
  const columnOf = (id: string) => Math.min(columns, depthOf(id))
  const sizes = new Map<number, number>()
  for (const id of ids) sizes.set(columnOf(id), (sizes.get(columnOf(id)) ?? 0) + 1)
  const placed = new Map<number, number>()
  const nodes = ids.map((id): GraphNode => {
    const column = columnOf(id)
    const row = placed.get(column) ?? 0
    placed.set(column, row + 1)
    // Twelve missions in a column get 15 each, which caps their radius at 6.5.
    const room = HEIGHT / sizes.get(column)!
    const blast = reach.get(id)!.size
    return {
      mission: missions.get(id)!,
      blast,
      isCyclic: isCyclic(id),
      isCritical: critical.has(id),
      neighbours: new Set([...after.get(id)!, ...before.get(id)!]),
      x: columns ? LEFT + (column / columns) * WIDTH : GRAPH.width / 2,
      y: TOP + (row + 0.5) * room,
      radius: Math.min(15, 6 + 3.2 * Math.sqrt(blast), Math.max(2, room / 2 - 1)),
      room,
    }
  })
  const [top] = nodes.toSorted(
    (one, other) => other.blast - one.blast || other.mission.blockingCount - one.mission.blockingCount,
  )
  return {
    nodes,
    edges: edges.map(([from, to]): GraphEdge => ({ from, to, isCritical: criticalEdges.has(`${from} ${to}`) })),
    cyclic: nodes.filter((node) => node.isCyclic).length,
    top: top!,
  }
}
