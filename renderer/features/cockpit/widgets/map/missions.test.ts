/*
 * Checks the pure functions behind the map widgets on small made-up missions and events, without
 * rendering anything. The cases aim at the edges: long chains, circles, crowded columns, unusual
 * module names and days without data.
 */
import { expect, it } from 'vitest'
import type { CockpitEvent, CockpitMission } from '../../../../api/pilotage-records.ts'
import { buildBlockageGrid, stillBlocked } from './blockages.ts'
import { missionGraph } from './mission-graph.ts'
import { deliveryMix, moduleSizes } from './mission-modules.ts'

const mission = (id: string, fields: Partial<CockpitMission> = {}) =>
  ({ id, objective: id, status: 'in_progress', blockingCount: 0, assignees: [], ...fields }) as CockpitMission
/**
 * Each mission names only its predecessor, so the edges come from blockedByIds alone. The circle
 * further down uses blockingIds, which covers the other direction.
 */
const chain = (length: number) =>
  Array.from({ length }, (_, at) => mission(`m${at}`, { blockedByIds: at ? [`m${at - 1}`] : [] }))

it('draws a chain whole, in whatever order it is listed, and what follows a circle after it', () => {
  // Nine missions have depths 0 to 8, more than there are columns, so the chain must stay whole
  // even where columns are shared.
  for (const missions of [chain(9), chain(9).toReversed()]) {
    const graph = missionGraph(missions)!
    expect(graph.nodes.every(({ isCritical }) => isCritical)).toBe(true)
    expect(graph.top.mission.id).toBe('m0')
  }
  const circle = [
    mission('a', { blockingIds: ['b'] }),
    mission('b', { blockingIds: ['a', 'c'] }),
    mission('c', { blockingIds: ['d'] }),
    mission('d'),
  ]
  const graph = missionGraph(circle)!
  const x = Object.fromEntries(graph.nodes.map((node) => [node.mission.id, node.x]))
  // The depths are 0, 0, 1 and 2, which puts a and b at x 28, c at 160 and d at 292.
  expect(x['a']).toBe(x['b'])
  expect([x['b']! < x['c']!, x['c']! < x['d']!]).toEqual([true, true])
  expect(graph.cyclic).toBe(2)
})

it('keeps twelve missions of a column apart, and leaves out what is finished', () => {
  const waiting = Array.from({ length: 12 }, (_, at) => mission(`w${at}`, { blockedByIds: ['first'] }))
  const { nodes } = missionGraph([mission('first'), ...waiting])!
  // The blocker has a column of its own, so it is left out of the spacing check.
  const column = nodes.filter(({ mission: { id } }) => id !== 'first').toSorted((one, other) => one.y - other.y)
  for (const [at, node] of column.entries())
    if (at) expect(node.y - column[at - 1]!.y).toBeGreaterThanOrEqual(node.radius + column[at - 1]!.radius)
  // Once the shared blocker is done, no edge is left, and the twelve waiting missions alone make
  // no graph.
  expect(missionGraph([mission('first', { status: 'done' }), ...waiting])).toBeNull()
})

it('counts modules of any name', () => {
  const person = (isAgent: boolean) => ({ id: 'p', name: 'P', isAgent }) as CockpitMission['assignees'][number]
  const missions = [
    mission('a', { module: '__proto__', assignees: [person(true), person(false)] }),
    mission('b', { module: 'constructor', assignees: [person(true)] }),
  ]
  // Two of three assignees are agents, and 66.7 rounds to 67.
  expect(deliveryMix(missions)).toMatchObject({
    agentShare: 67,
    rows: [{ name: '__proto__' }, { name: 'constructor' }],
  })
  expect(moduleSizes(missions)).toMatchObject({ total: 2, useCards: false })
})

it('calls no day quiet that it knows nothing of, and opens a mission that is still blocked', () => {
  const blocked = (targetId: string, createdAt: string): CockpitEvent => ({
    id: createdAt,
    eventType: 'mission_status_changed',
    targetId,
    targetType: 'mission',
    metadata: { toStatus: 'blocked' },
    actorId: null,
    actorIsAgent: false,
    actorType: 'system',
    summary: '',
    createdAt,
  })
  // The newest event comes first, as stillBlocked takes the first match.
  const events = [blocked('solved', '2026-03-10T12:00:00'), blocked('stuck', '2026-03-08T12:00:00')]
  const known = (hasOlder: boolean) =>
    buildBlockageGrid(events, '2026-03-10', hasOlder).days.filter(({ isKnown }) => isKnown).length
  // With older events outstanding, only 8, 9 and 10 March are known.
  expect([known(false), known(true)]).toEqual([7, 3])
  // The newer event names a mission that is no longer blocked, so the search goes on to the older
  // one.
  expect(stillBlocked(events, [mission('solved'), mission('stuck', { status: 'blocked' })])?.id).toBe('stuck')
})
