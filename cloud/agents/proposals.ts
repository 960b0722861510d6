import type { ToolProposal } from '../../renderer/api/missions.ts'
import { accounts } from '../server/accounts.ts'
import type { Cloud } from '../server/cloud.ts'
import { runnerHosts } from './desktop-hosts.ts'
import { now } from '../server/input.ts'
import { missions, type MissionRow } from './missions.ts'
import { may } from '../server/rooms.ts'

export interface ProposalRow extends ToolProposal {
  workspaceId: string
  /** The description of the card that is to be replaced, as the agent has known it. */
  baseDescription?: string
}

export const proposals = (cloud: Cloud) => cloud.table<ProposalRow>('proposals')

/** A tool call of a mission that waits for somebody's word. */
export function addProposal(
  cloud: Cloud,
  mission: MissionRow,
  toolId: string,
  reasonSummary: string,
  input: Record<string, unknown>,
  fields: Partial<ProposalRow> = {},
) {
  const { workspaceId, agentUserId, id, project, card } = mission
  return proposals(cloud).add({
    workspaceId,
    toolId,
    description: reasonSummary,
    reasonSummary,
    input,
    status: 'pending',
    actorId: agentUserId,
    missionRunId: id,
    projectId: project?.id ?? null,
    cardId: card?.id ?? null,
    project: project && { name: project.name },
    card: card && { id: card.id, title: card.title, projectId: project?.id ?? '' },
    createdAt: now(),
    ...fields,
  })
}

/** Only the owner of the computer that runs a mission lets it act there. */
const ownsMachine = (cloud: Cloud, { missionRunId }: ProposalRow, userId: string) => {
  const hostId = missions(cloud).get(missionRunId ?? '')?.hostId
  const host = runnerHosts(cloud).find(({ desktopHostId }) => desktopHostId === hostId)
  return host?.ownerId === userId
}

/** The proposal as one person sees it: whether they may decide is part of it. */
export function toProposal(cloud: Cloud, proposal: ProposalRow, userId: string): ToolProposal {
  const { workspaceId, baseDescription: _, ...fields } = proposal
  const actor = accounts(cloud).get(proposal.actorId)
  const isMachineBound = proposal.reviewRequirement === 'machine_owner'
  return {
    ...fields,
    actor: actor ? { name: actor.name } : null,
    canReview: isMachineBound ? ownsMachine(cloud, proposal, userId) : may(cloud, userId, workspaceId, 'ai.use'),
  }
}
