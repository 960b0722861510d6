/*
 * Keeps teams and their memories as rows and turns a team row into what the client gets, with its
 * member ids resolved to accounts.
 */
import type { Team, TeamMemory } from '../../renderer/api/teams.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'

export interface TeamRow extends Omit<Team, 'members'> {
  workspaceId: string
  memberIds: string[]
}
export interface TeamMemoryRow extends TeamMemory {
  workspaceId: string
  teamId: string
}

export const teams = (cloud: Cloud) => cloud.table<TeamRow>('teams')
export const teamMemories = (cloud: Cloud) => cloud.table<TeamMemoryRow>('teamMemories')

export const toTeam = (cloud: Cloud, { workspaceId: _, memberIds, ...team }: TeamRow): Team => ({
  ...team,
  members: memberIds.flatMap((userId) => {
    const account = accounts(cloud).get(userId)
    // An id without an account adds nothing, so `members` can be shorter than `memberIds`.
    if (!account) return []
    return [{ userId, user: { name: account.name, email: account.email, isAgent: Boolean(account.isAgent) } }]
  }),
})
