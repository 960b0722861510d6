/*
 * Narrows the agents and the people of a workspace with one shared filter. A record stays when it
 * passes both tests, that of the team and that of the words; both functions return new arrays and
 * leave their input as it was.
 */
import type { Agent } from '../../../api/agents.ts'
import type { Team } from '../../../api/teams.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'

interface Filter {
  /** Null shows everybody. */
  team: Team | null
  search: string
}

/**
 * Compares user ids, not agent ids, since a team lists its members by user.
 */
const isIn = (team: Team | null, userId: string) => !team || team.members.some((member) => member.userId === userId)

/**
 * An empty or blank search matches everybody. Words that are null or undefined count as no match.
 */
const matches = (search: string, ...words: (string | null | undefined)[]) => {
  const key = search.trim().toLowerCase()
  return !key || words.some((word) => word?.toLowerCase().includes(key))
}

/** The built-in agents first. */
export const shownAgents = (agents: readonly Agent[], { team, search }: Filter) =>
  agents
    .filter(({ userId, name, description }) => isIn(team, userId) && matches(search, name, description))
    .toSorted((one, other) => Number(other.isSystem) - Number(one.isSystem))

export const shownMembers = (people: readonly WorkspaceMember[], { team, search }: Filter) =>
  people.filter(({ userId, name, email }) => isIn(team, userId) && matches(search, name, email))
