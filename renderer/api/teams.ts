/*
 * Reads and changes the teams of a workspace, along with their members and shared memories, over
 * HTTP. The functions build an address with `workspaceApiPath`, then hand it to `call`, `callJson`
 * or `callList` with the text key for a failure. They keep no state, so after a change a caller
 * has to list again to see it. Only `listTeams` works on the reply itself, filling in its members
 * before it returns.
 */
import { call, callJson, callList, workspaceApiPath } from './client.ts'
import { filling } from './plain-parts.ts'

/** The colours that a team can have, in the order in which they are offered. */
export const TEAM_COLOR_PALETTE = [
  ['#6366f1', 'indigo'],
  ['#3b82f6', 'blue'],
  ['#06b6d4', 'cyan'],
  ['#10b981', 'green'],
  ['#f59e0b', 'amber'],
  ['#ef4444', 'red'],
  ['#ec4899', 'pink'],
  ['#8b5cf6', 'violet'],
] as const
export type TeamColor = (typeof TEAM_COLOR_PALETTE)[number][0]

export interface TeamMember {
  /** An agent is a member through the user that acts for it. */
  userId: string
  user: { name: string; email: string; isAgent: boolean }
}

export interface Team {
  id: string
  name: string
  description: string | null
  color: TeamColor | null
  members: TeamMember[]
}

/** Something that a whole team remembers. */
export interface TeamMemory {
  id: string
  key: string
  value: string
}

/**
 * A null colour falls back to the first of the palette, '#6366f1'. Other values pass through
 * unchecked.
 */
export const colorOfTeam = ({ color }: Pick<Team, 'color'>) => color ?? TEAM_COLOR_PALETTE[0][0]

/**
 * What a caller may write. Members are left out because they change through calls of their own.
 */
type TeamFields = Pick<Team, 'name' | 'description' | 'color'>

const fillMember = filling<TeamMember>({ user: { name: '', email: '', isAgent: false } })

export async function listTeams(org: string, ws: string) {
  const address = workspaceApiPath(org, ws)`/teams`
  // The loop below calls `forEach` on `members`, which would throw on null, hence the empty list
  // as a default.
  const teams = await callList<Team>('GET', address, 'api.teams.fetchFailed', {
    lists: ['members?'],
    plain: { members: [] },
  })
  // `forEach` drops what its callback returns, so the filling has to happen on the member objects
  // themselves.
  for (const { members } of teams) members.forEach(fillMember)
  return teams
}

export const createTeam = (org: string, ws: string, team: TeamFields) =>
  callJson<Team>('POST', workspaceApiPath(org, ws)`/teams`, 'api.teams.createFailed', { json: team })

/**
 * Takes a subset of the fields, where `createTeam` needs all three. Null is a valid description or
 * colour, but not a valid name.
 */
export const updateTeam = (org: string, ws: string, teamId: string, team: Partial<TeamFields>) =>
  callJson<Team>('PUT', workspaceApiPath(org, ws)`/teams/${teamId}`, 'api.teams.updateFailed', { json: team })

export const deleteTeam = (org: string, ws: string, teamId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/teams/${teamId}`, 'api.teams.deleteFailed')

export const addTeamMember = (org: string, ws: string, teamId: string, userId: string) =>
  call('POST', workspaceApiPath(org, ws)`/teams/${teamId}/members`, 'api.teams.addMemberFailed', { json: { userId } })

export const removeTeamMember = (org: string, ws: string, teamId: string, userId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/teams/${teamId}/members/${userId}`, 'api.teams.removeMemberFailed')

export const listTeamMemories = (org: string, ws: string, teamId: string) =>
  callList<TeamMemory>('GET', workspaceApiPath(org, ws)`/teams/${teamId}/memories`, 'api.teams.fetchMemoriesFailed')

/** Adds the entry, or replaces the one with the same key. */
export const upsertTeamMemory = (org: string, ws: string, teamId: string, entry: Pick<TeamMemory, 'key' | 'value'>) =>
  call('PUT', workspaceApiPath(org, ws)`/teams/${teamId}/memories`, 'api.teams.upsertMemoryFailed', { json: entry })

/**
 * Goes by the entry's id, while `upsertTeamMemory` goes by its key. The id comes from
 * `listTeamMemories`.
 */
export const deleteTeamMemory = (org: string, ws: string, teamId: string, memoryId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/teams/${teamId}/memories/${memoryId}`, 'api.teams.deleteMemoryFailed')
