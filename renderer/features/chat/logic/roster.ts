/*
 * Builds the lists of people, agents and tools shown in the chat. One function covers the
 * workspace from members and agents, the other covers a single conversation from its participants.
 * Both take the set of busy user ids and the reader's own id, and both decide per entry whether a
 * direct message may be started.
 */
import type { Agent } from '../../../api/agents.ts'
import type { ChatParticipant } from '../../../api/chat.ts'
import type { WorkspaceMember } from '../../../api/workspaces.ts'
import { text } from '../../../core/i18n.ts'
import { compareNames } from '../../../core/names.ts'
import type { ChatRosterEntry } from '../contract.ts'
import { detailOf, kindOf } from './spaces.ts'

const byName = (one: { name: string }, other: { name: string }) => compareNames(one.name, other.name)

/** Everybody of the workspace: the reader, the other people, then the agents, those at work first. */
export function buildChatRoster(
  members: readonly WorkspaceMember[],
  agents: readonly Agent[],
  busy: ReadonlySet<string>,
  ownId: string,
): ChatRosterEntry[] {
  // Members that are agents are left out because agents come from their own list below. Only the
  // reader has canDm false here, so sorting by it as a number, 0 before 1, puts the reader first
  // and the others by name.
  const people = members
    .filter(({ isAgent }) => !isAgent)
    .map((member): ChatRosterEntry => {
      const isSelf = member.userId === ownId
      return {
        id: `human:${member.userId}`,
        userId: member.userId,
        kind: 'human',
        name: isSelf ? text('appChat.presenceYou') : member.name || member.email,
        detail: member.jobTitle || member.roleName || member.role,
        busy: false,
        canDm: !isSelf,
      }
    })
    .toSorted((one, other) => Number(one.canDm) - Number(other.canDm) || byName(one, other))
  // Agents in any other status do not appear.
  const active = agents
    .filter(({ status }) => status === 'active')
    .map((agent): ChatRosterEntry => {
      // A tool is not shown as busy even if its user id is in the set, so it sorts by name among
      // the idle agents.
      const isTool = agent.mcpOnly === true
      return {
        id: `agent:${agent.id}`,
        userId: agent.userId,
        kind: isTool ? 'tool' : 'agent',
        name: agent.name,
        detail: isTool ? text('appChat.presenceMcpTool') : agent.roleName || text('appChat.presenceAgentDetail'),
        busy: !isTool && busy.has(agent.userId),
        canDm: !isTool,
      }
    })
    .toSorted((one, other) => Number(other.busy) - Number(one.busy) || byName(one, other))
  // The two groups are sorted separately, so a busy agent still comes after all the people.
  return [...people, ...active]
}

/** Those who take part in one conversation. */
export const rosterOfConversation = (
  participants: readonly ChatParticipant[],
  busy: ReadonlySet<string>,
  ownId: string,
  mayWrite = true,
): ChatRosterEntry[] =>
  participants.flatMap((participant) => {
    const { userId, user } = participant
    // A participant without user data is skipped; kindOf and detailOf read fields of the user and
    // would throw.
    if (!user) return []
    const kind = kindOf(user)
    const isSelf = userId === ownId
    // The id is the bare user id, without the "human:" or "agent:" prefix of the workspace roster,
    // so ids from the two lists do not match. Entries keep the order of the participants.
    return {
      id: userId,
      userId,
      kind,
      name: isSelf ? text('appChat.presenceYou') : user.name || user.email,
      detail: detailOf(participant),
      busy: kind === 'agent' && busy.has(userId),
      canDm: mayWrite && !isSelf && kind !== 'tool',
    }
  })
