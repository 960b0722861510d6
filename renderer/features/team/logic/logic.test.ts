/*
 * Checks the plain functions behind the team page: reading a panel from an address, narrowing
 * lists of agents and people, and making a copy of an agent. Small records go in and the results
 * are compared, with no network or component in between. The time is handed in as a number, so the
 * expected slugs don't depend on the clock.
 */
import { expect, it } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import type { Team } from '../../../api/teams.ts'
import { copyOfAgent, duplicateAgentSlug, restOfCopy } from './copy-agent.ts'
import { parseTeamPanel } from './panel.ts'
import { shownAgents, shownMembers } from './shown.ts'

/**
 * The given fields are spread last, so they win over the defaults. The cast hides the fields left
 * out, which are undefined.
 */
const agent = (fields: Partial<Agent>) =>
  ({ userId: 'u', name: 'A', slug: 'a', status: 'active', isSystem: false, ...fields }) as Agent

// A kind that names a record needs an id, or the whole panel is null; a kind that needs none drops
// the id.
it.each([
  ['panel=agent&id=a1', { kind: 'agent', id: 'a1' }],
  ['panel=agent', null],
  ['panel=memory&id=x', { kind: 'memory' }],
  ['panel=nonsense', null],
])('reads %s', (query, panel) => {
  expect(parseTeamPanel(new URLSearchParams(query))).toEqual(panel)
})

it('narrows down by team and words, built-in agents first', () => {
  // Scout comes first here, so the expected order below can only come from the sorting.
  const agents = [
    agent({ userId: 'u1', name: 'Scout', description: 'A robot' }),
    agent({ userId: 'u2', name: 'Pell', isSystem: true }),
  ]
  const names = (filter: Parameters<typeof shownAgents>[1]) => shownAgents(agents, filter).map(({ name }) => name)
  const team = { members: [{ userId: 'u1' }] } as Team
  expect(names({ team: null, search: '' })).toEqual(['Pell', 'Scout'])
  // Trimmed and in lower case this is "bot", which is found in "A robot".
  expect(names({ team: null, search: ' BOT ' })).toEqual(['Scout'])
  expect(names({ team, search: '' })).toEqual(['Scout'])
  // The name is empty, so the match has to come from the address.
  expect(shownMembers([{ userId: 'u1', name: '', email: 'x@y.z' }] as never, { team, search: 'Y.z' })).toHaveLength(1)
})

it('gives a copy a name of its own, within sixty letters', () => {
  const now = Date.UTC(2026, 0, 1)
  const time = now.toString(36)
  expect(duplicateAgentSlug('scout', now)).toBe(`scout-copy-${time}`)
  expect(duplicateAgentSlug('', now)).toBe(`agent-copy-${time}`)
  // The 58 letters don't fit: "-copy-" and eight digits of time take 14 of the sixty. Of the 46
  // left, the last would be the hyphen, which is dropped too.
  expect(duplicateAgentSlug(`${'a'.repeat(45)}-${'b'.repeat(12)}`, now)).toBe(`${'a'.repeat(45)}-copy-${time}`)
})

it('copies a runner only where there is one, and one kind of tool access', () => {
  const localRunner = { provider: 'codex', model: 'm', hostId: 'h' } as const
  const source = { toolAccessProfileId: 'p', tools: ['x'], localRunner, description: '' }
  expect(copyOfAgent(agent({ ...source, executionMode: 'cloud' }), 'B')).toMatchObject({
    name: 'B',
    toolAccessProfileId: 'p',
  })
  expect(copyOfAgent(agent({ ...source, executionMode: 'cloud' }), 'B')).not.toHaveProperty('localRunnerProvider')
  // The source has both a profile and tools; the copy keeps the profile alone.
  expect(copyOfAgent(agent({ ...source, executionMode: 'cloud' }), 'B')).not.toHaveProperty('tools')
  expect(copyOfAgent(agent({ ...source, executionMode: 'local_desktop' }), 'B')).toMatchObject({
    localRunnerProvider: 'codex',
    localRunnerHostId: 'h',
  })
  expect(restOfCopy(agent({ status: 'disabled' })).status).toBe('active')
  expect(restOfCopy(agent({ status: 'paused' })).status).toBe('paused')
})
