import { AGENT_EMAIL_DOMAIN } from '../../../../../shared/agent-accounts.ts'
import type { CockpitPerson, PilotageAgent } from '../../../../api/pilotage-records.ts'
import type { WorkspaceMember } from '../../../../api/workspaces.ts'
import { compareNames } from '../../../../core/names.ts'
import { displayName, type Assignable } from '../../../../ui/people/assignees.ts'

/** Everybody who can be given something to do: the members, and the agents that are none. Whoever `has` it is named, too. */
export function memberDirectory(
  members: readonly WorkspaceMember[],
  agents: readonly Pick<PilotageAgent, 'agentId' | 'name'>[],
  has: readonly CockpitPerson[] = [],
): Assignable[] {
  const directory = new Map<string, Assignable>()
  for (const { userId, email, name, isAgent } of members)
    directory.set(userId, { userId, email, name: displayName({ name: name?.trim(), email }), isAgent })
  const others = [...agents.map(({ agentId: id, name }) => ({ id, name, isAgent: true })), ...has]
  for (const { id: userId, name, isAgent } of others)
    if (!directory.has(userId)) {
      // Nobody has this address, and it is never shown.
      const email = `${(name ?? '').replaceAll(/\s+/g, '.').toLowerCase()}@${AGENT_EMAIL_DOMAIN}`
      directory.set(userId, { userId, email, name, isAgent })
    }
  return [...directory.values()].toSorted((one, other) => compareNames(one.name, other.name))
}
