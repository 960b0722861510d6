/*
 * Tests the cockpit's calls against a faked cloud. The first group is a table that ties each call
 * to its method, address, error key and body. The next ones queue replies with damaged or missing
 * parts and look at what the readers make of them, including the refusal to save people who were
 * not read properly. The last test needs no cloud: it works out on which cells the preset layouts
 * put their widgets.
 */
import { describe, expect, it } from 'vitest'
import { COCKPIT_PRESET_LAYOUTS } from './cockpit-presets.ts'
import * as pilotage from './pilotage.ts'
import { answer, AT, fakeCloud, proveRoutes } from '../../tests/support/api-calls.ts'

/**
 * Spread into the rows whose function goes through `call` and not `callJson`: these resolve to no
 * value.
 */
const nothing = { gives: undefined }
const launch = { agentUserId: 'u', objective: 'o' }

describe('each call', () => {
  // A row holds the request line, the call, the error key and, where needed, the body that must be
  // sent and the result. A changed address or key in pilotage.ts has to be changed here, too.
  proveRoutes([
    [
      'GET {ws}/pilotage/events?limit=20&beforeId=e',
      () => pilotage.listPilotageEvents(...AT, 20, 'e'),
      'api.pilotage.loadEventsFailed',
    ],
    [
      'POST {ws}/pilotage/missions',
      () => pilotage.createPilotageMission(...AT, { objective: 'o' }),
      'api.pilotage.createMissionFailed',
      { body: { objective: 'o' } },
    ],
    [
      'PATCH {ws}/pilotage/missions/m',
      () => pilotage.updatePilotageMission(...AT, 'm', { statusMode: 'projected' }),
      'api.pilotage.updateMissionFailed',
      { body: { statusMode: 'projected' } },
    ],
    [
      'POST {ws}/pilotage/missions/m/assignees',
      () => pilotage.addPilotageMissionAssignee(...AT, 'm', { userId: 'u', role: 'lead' }),
      'api.pilotage.addAssigneeFailed',
      { body: { userId: 'u', role: 'lead' }, ...nothing },
    ],
    [
      'POST {ws}/pilotage/missions/m/launch-agent',
      () => pilotage.launchPilotageMissionAgent(...AT, 'm', launch),
      'api.pilotage.launchAgentFailed',
      { body: launch },
    ],
    [
      'PATCH {ws}/pilotage/missions/m/attentions/a',
      () => pilotage.updatePilotageMissionAttention(...AT, 'm', 'a', { status: 'open' }),
      'api.pilotage.updateMissionFailed',
      { body: { status: 'open' } },
    ],
    [
      'POST {ws}/pilotage/todos',
      () => pilotage.createPilotageTodo(...AT, { label: 'l' }),
      'api.pilotage.createTodoFailed',
      { body: { label: 'l' } },
    ],
    [
      'PATCH {ws}/pilotage/todos/t',
      () => pilotage.updatePilotageTodo(...AT, 't', { status: 'done' }),
      'api.pilotage.updateTodoFailed',
      { body: { status: 'done' } },
    ],
    [
      'POST {ws}/pilotage/decisions',
      () => pilotage.createPilotageDecision(...AT, { title: 't' }),
      'api.pilotage.createDecisionFailed',
      { body: { title: 't' } },
    ],
    [
      'PATCH {ws}/pilotage/decisions/d',
      () => pilotage.updatePilotageDecision(...AT, 'd', { status: 'validated' }),
      'api.pilotage.updateDecisionFailed',
      { body: { status: 'validated' } },
    ],
    [
      'POST {ws}/pilotage/insights/i/execute',
      () => pilotage.executePilotageInsight(...AT, 'i', 'open', {}),
      'api.pilotage.executeInsightFailed',
      { body: { actionType: 'open', payload: {} }, ...nothing },
    ],
    [
      'PATCH {ws}/pilotage/standing-orders/o',
      () => pilotage.updateStandingOrder(...AT, 'o', { enabled: false }),
      'api.pilotage.updateStandingOrderFailed',
      { body: { enabled: false }, ...nothing },
    ],
    [
      'PATCH {ws}/pilotage/prefs',
      () => pilotage.updatePilotagePrefs(...AT, { pinnedMissionIds: [] }),
      'api.pilotage.updatePrefsFailed',
      { body: { pinnedMissionIds: [] } },
    ],
  ])
})

describe('the dashboard', () => {
  fakeCloud()
  it.each([
    ['a workspace', () => pilotage.getPilotageDashboard(...AT)],
    ['a project', () => pilotage.getProjectPilotageDashboard(...AT, 'p')],
  ])('of %s has a mission that comes without its people and runs', async (_, read) => {
    // A record where a list belongs: the people are there in some form but can't be read, which is
    // not the same as nobody.
    const todo = { id: 't', label: 'Sand the deck', assignees: {} }
    answer({ body: { missions: [{ id: 'm', activeMissionRuns: null }], recentEvents: [], todos: [todo] } })
    const { missions, todos, stats } = await read()
    // No score is no bad one.
    expect(stats.healthScore).toBeNull()
    expect(missions).toMatchObject([{ id: 'm', assignees: [], activeMissionRuns: [] }])
    expect(todos).toMatchObject([{ ...todo, assignees: [] }])
    // Saved as it is read here, it would lose its people.
    await expect(pilotage.updatePilotageTodo(...AT, 't', { assigneeIds: ['u'] })).rejects.toThrow()
    // Now the people are null beside a readable label, which counts as nobody. This second reading
    // lifts the mark that the first one left, so the same save goes through. The second reply is
    // for that save.
    answer({ body: { missions: [], recentEvents: [], todos: [{ ...todo, assignees: null }] } }, { body: {} })
    await read()
    await pilotage.updatePilotageTodo(...AT, 't', { assigneeIds: ['u'] })
  })
})

describe('the preferences', () => {
  fakeCloud()
  it('are empty when the cloud refuses them', async () => {
    // The replies are used in order: the first reading meets the refusal, the second a null that
    // must be dropped.
    answer({ status: 403 }, { body: { pinnedMissionIds: ['m'], pinnedDecisionIds: null } })
    expect(await pilotage.getPilotagePrefs(...AT)).toEqual({})
    expect(await pilotage.getPilotagePrefs(...AT)).toEqual({ pinnedMissionIds: ['m'] })
  })
})

it.each(Object.entries(COCKPIT_PRESET_LAYOUTS))('the layout %s fits its grid', (_, widgets) => {
  // Lists the cells of each widget row by row. With x 2, y 1, w 3 and h 2, the cell at 4 is column
  // 2 + 1 = 3 and row 1 + 1 = 2.
  const cells = widgets.flatMap(({ x, y, w, h }) =>
    Array.from({ length: w * h }, (_cell, at) => [x + (at % w), y + Math.floor(at / w)]),
  )
  // Columns count from 0, so 11 is the last one. Rows have no limit here.
  expect(cells.every(([column]) => column! < 12)).toBe(true)
  // Cells are compared as text such as `3,2`, because a set would take two equal arrays for
  // different values. A smaller set means that widgets overlap.
  expect(new Set(cells.map(String)).size).toBe(cells.length)
})
