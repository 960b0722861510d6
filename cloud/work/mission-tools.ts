/*
 * Answers the tool calls of a running mission. callMissionTool first settles whether the agent
 * needs a person's consent: if so, the call becomes a proposal, otherwise a reading tool looks up
 * its finding or the deed is carried out. Each outcome is recorded in the mission's toolExecutions
 * and returned as text for the model. The mission row holds its own copy of card and project,
 * which the reading tools use and which shows whether the agent knows the latest description.
 */
import { randomUUID } from 'node:crypto'
import type { MissionRow } from '../agents/missions.ts'
import { agentOfUser } from '../agents/agents.ts'
import { addProposal, proposals, type ProposalRow } from '../agents/proposals.ts'
import { toolDecision } from '../agents/tool-access.ts'
import { catalogTools } from '../agents/tool-catalog.ts'
import { documents } from '../documents/documents.ts'
import { proposalEvent, recordCockpitEvent } from '../pilotage/pilotage.ts'
import { comments } from '../projects/card-talk.ts'
import { columnsOfScope, defaultScopeOf } from '../projects/projects.ts'
import type { Cloud } from '../server/cloud.ts'
import { languageOf } from '../server/directory.ts'
import { now, textOf } from '../server/input.ts'
import { tellCardOf } from './chat-agents.ts'
import { actorOf, canCarryOut, cardFor, carryOut, hasLeft } from './tool-deeds.ts'

/** As a runner's model reads it. */
export function describeMissionTool(toolId: string) {
  // A tool that the catalog does not know is described by its bare id.
  const description = catalogTools('en').find(({ id }) => id === toolId)?.description ?? toolId
  // The schema accepts any arguments, so a wrong one shows only when the tool is called.
  return { name: toolId, description, inputSchema: { type: 'object', properties: {}, additionalProperties: true } }
}

type Finding = (mission: MissionRow, cloud: Cloud, input: Record<string, unknown>) => unknown

/**
 * The document tools share this selection, so none of them can reach an archived document, one
 * with its own access rules or one of another project.
 */
const documentsOf = ({ project }: MissionRow, cloud: Cloud) =>
  documents(cloud)
    .filter((row) => row.projectId === project?.id && row.accessMode === 'inherited' && !row.archivedAt)
    .map(({ id, title, content }) => ({ id, title, content }))

/** What a reading tool finds: a mission sees its own card and project, and nothing else of the workspace. */
const FINDINGS: Record<string, Finding> = {
  // Answers with a sentence when there is no card: with nothing found, the call would pass on to
  // carryOut and could end as failed.
  get_card_details: ({ card }) => card ?? 'This mission has no card.',
  get_project_details: ({ project }) => project ?? 'This mission has no project.',
  list_cards: ({ card }) => (card ? [card] : []),
  list_projects: ({ project }) => (project ? [project] : []),
  list_columns: ({ project }, cloud) =>
    columnsOfScope(cloud, defaultScopeOf(cloud, project?.id ?? '')?.id).map(({ id, name }) => ({ id, name })),
  get_card_comments: ({ card }, cloud) =>
    comments(cloud)
      .filter(({ taskId }) => taskId === card?.id)
      .map(({ content, createdAt }) => ({ content, createdAt })),
  list_documents: (mission, cloud) => documentsOf(mission, cloud).map(({ id, title }) => ({ id, title })),
  search_documents: documentsOf,
  get_document: (mission, cloud, input) =>
    documentsOf(mission, cloud).find(({ id }) => id === textOf(input['documentId'])) ?? 'There is no such document.',
}

/** Asks people for what the agent may not do by itself. It hears of no answer: approving does the deed. */
function propose(cloud: Cloud, mission: MissionRow, toolId: string, input: Record<string, unknown>) {
  // One that forgets, or takes its card up again, asks nobody twice for the same.
  const isSame = (row: ProposalRow) =>
    row.actorId === mission.agentUserId &&
    row.cardId === (mission.card?.id ?? null) &&
    row.projectId === (mission.project?.id ?? null) &&
    row.toolId === toolId &&
    JSON.stringify(row.input) === JSON.stringify(input)
  // The latest match decides, so a newer refusal outweighs an older approval. Inputs are compared
  // as JSON text: the same keys in another order make a different wish.
  const known = proposals(cloud).all().findLast(isSame)
  // Only a move can count as undone. For any other tool, an approved wish with the same input
  // stays settled.
  const isUndone = toolId === 'move_card' && hasLeft(cloud, actorOf(mission), input)
  if (known?.status === 'approved' && !isUndone) return 'A person has approved this before, and it is done.'
  if (known?.status === 'rejected') return 'A person has refused this. Go on without it.'
  const language = languageOf(cloud, mission.workspaceId)
  const wish = catalogTools(language).find(({ id }) => id === toolId)?.description ?? toolId
  // A new proposal is made when there was none, when the last one failed, or when an approved move
  // has been undone. One that is pending or executing is left to run its course.
  if (known?.status !== 'pending' && known?.status !== 'executing') {
    const changed = toolId === 'update_card' ? cardFor(cloud, actorOf(mission), input) : undefined
    // Keeps the description as it is at the time of asking, so that a change made before the
    // approval can be noticed.
    const base = changed && 'description' in input ? { baseDescription: changed.description } : {}
    const proposal = addProposal(cloud, mission, toolId, wish, input, base)
    recordCockpitEvent(cloud, proposalEvent(proposal, 'proposal_created', mission.agentUserId))
    tellCardOf(cloud, proposal)
  }
  return 'Not done yet: a person decides about this, and it is done once they approve. Go on without it, do not ask again.'
}

/** What people have written into its card since the agent read it: nobody is asked to replace that unread. */
function newDescription(cloud: Cloud, mission: MissionRow, toolId: string, input: Record<string, unknown>) {
  const { card } = mission
  const now = toolId === 'update_card' && 'description' in input ? cardFor(cloud, actorOf(mission), input) : undefined
  // Holds the call back only for the mission's own card, and only if its description differs from
  // the copy that the agent was given.
  if (!card || now?.id !== card.id || now.description === card.description) return undefined
  // The agent gets to read the new text now, so the copy follows. Without this, each further try
  // would be stopped again.
  card.description = now.description
  return `Nobody was asked: the description has changed since you read it. It says now:\n\n${now.description}`
}

/** Carries out a tool call of a runner, and keeps it with the mission. A tool that did nothing says so. */
export function callMissionTool(cloud: Cloud, mission: MissionRow, toolId: string, input: Record<string, unknown>) {
  const agent = agentOfUser(cloud, mission.agentUserId)
  const isAsked = agent !== undefined && toolDecision(cloud, agent, toolId) === 'ask'
  const news = isAsked ? newDescription(cloud, mission, toolId, input) : undefined
  // A tool that needs consent but cannot be carried out ends as undefined, so no person is asked
  // for something that approval could not do.
  const found = isAsked
    ? news || (canCarryOut(toolId) && propose(cloud, mission, toolId, input)) || undefined
    : (FINDINGS[toolId]?.(mission, cloud, input) ?? carryOut(cloud, actorOf(mission), toolId, input))
  // A changed description is recorded as failed because nothing was proposed, yet the answer below
  // is no error: it has a text for the agent to go on with.
  const status = found === undefined || news ? 'failed' : isAsked ? 'proposal_created' : 'executed'
  mission.toolExecutions.push({ id: randomUUID(), toolId, status, durationMs: 0, createdAt: now() })
  const said = found ?? 'Nothing was done: this tool is not there, or its input names nothing that it could change.'
  // Sentences go out as they are, everything else as JSON.
  const text = typeof said === 'string' ? said : JSON.stringify(said)
  return { content: [{ type: 'text', text }], isError: found === undefined }
}
