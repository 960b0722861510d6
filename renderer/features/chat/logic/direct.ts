import type { Agent } from '../../../api/agents.ts'
import type { ChatConversation } from '../../../api/chat.ts'

/** Stands for the agent of the assistant persona, whatever its id. */
export const PELL = 'pell'

export const isPellName = (name: unknown) => typeof name === 'string' && name.trim().toLowerCase() === PELL

export function findPellAgentUserId(agents: readonly Agent[]): string | undefined {
  const named = agents.filter(({ name }) => isPellName(name))
  return (named.find(({ isSystem }) => isSystem) ?? named[0])?.userId
}

/** The direct conversation with a user, or with the persona. */
export function findDmForTarget(all: readonly ChatConversation[], target: string, agents: readonly Agent[]) {
  const userId = target === PELL ? findPellAgentUserId(agents) : target
  return all.find(
    ({ type, participants = [] }) =>
      type === 'dm' &&
      participants.some(
        (one) => one.userId === userId || (target === PELL && one.user.isAgent && isPellName(one.user.name)),
      ),
  )
}
