/*
 * Carries out what an agent's tool call asks for on cards, documents, comments and memories. A
 * mission row becomes an actor, the tool's id picks a function from a table, and that function
 * finds its target, checks it and writes the change. When the target or the input doesn't fit, the
 * function answers undefined, otherwise with an object that tells what came of it. The input is
 * untyped, so the functions read it through helpers before they use it.
 */
import type { ScopeColumn } from '../../renderer/api/project-columns.ts'
import { addMemory } from '../agents/memory.ts'
import { agentOfUser } from '../agents/agents.ts'
import type { MissionRow } from '../agents/missions.ts'
import { addDocument, documentLinks, documents, type DocumentRow } from '../documents/documents.ts'
import { placeInSight } from '../projects/card-places.ts'
import { addComment } from '../projects/card-talk.ts'
import { addCard, cards, changeCard, dependencyStateOf, toCard, type CardRow } from '../projects/cards.ts'
import { columnsOfScope, defaultScopeOf, membersOfProject, projects, tellProject } from '../projects/projects.ts'
import { scopeTasks } from '../projects/scopes.ts'
import type { Cloud } from '../server/cloud.ts'
import { fieldsOf, now, textOf } from '../server/input.ts'
import { progressOf, settleStatus } from './card-status.ts'

/** On whose behalf a tool acts, and where: an agent changes nothing outside of the project that it works on. */
export interface Actor {
  workspaceId: string
  agentUserId: string
  /**
   * Null for a mission without a project. No card can be found or created then, while documents go
   * to the workspace instead.
   */
  projectId: string | null
  cardId: string | null
}
type Input = Record<string, unknown>

export const actorOf = ({ workspaceId, agentUserId, project, card }: MissionRow): Actor => ({
  workspaceId,
  agentUserId,
  projectId: project?.id ?? null,
  cardId: card?.id ?? null,
})

/**
 * A card named in the input goes before the mission's own. Either must belong to the actor's
 * project, and one from elsewhere is treated as if it didn't exist. The card tools rely on this
 * check and make no other.
 */
export function cardFor(cloud: Cloud, { projectId, cardId }: Actor, input: Input) {
  const card = cards(cloud).get(textOf(input['cardId']) || (cardId ?? ''))
  return card?.projectId === projectId ? card : undefined
}

/**
 * Takes an id or a name from any of three fields; names match regardless of case, ids exactly.
 * Only the default scope of the card's project is searched. If the fields name different columns,
 * the one that stands first in the scope wins, whichever field named it.
 */
function columnFor(cloud: Cloud, card: CardRow | undefined, input: Input) {
  const wanted = [input['columnId'], input['columnName'], input['column']].map(textOf).filter(Boolean)
  return columnsOfScope(cloud, defaultScopeOf(cloud, card?.projectId ?? '')?.id).find(
    ({ id, name }) => wanted.includes(id) || wanted.some((said) => said.toLowerCase() === name.toLowerCase()),
  )
}

/** Whether a card stands somewhere else again than where a tool has put it. */
export function hasLeft(cloud: Cloud, actor: Actor, input: Input) {
  // Card and column are worked out again from the input, so this needs the same input that the
  // tool was given.
  const card = cardFor(cloud, actor, input)
  const places = scopeTasks(cloud).of('taskId', card?.id ?? '')
  // True as well for a card that has no place at all, since `every` holds for an empty list.
  return places.every(({ columnId }) => columnId !== columnFor(cloud, card, input)?.id)
}

/** Stands in the first column. */
function createCard(cloud: Cloud, { projectId, agentUserId }: Actor, input: Input) {
  const title = textOf(input['title'])
  const project = projects(cloud).get(projectId ?? '')
  if (!project || !title) return undefined
  const description = textOf(input['description'])
  const card = addCard(cloud, { projectId: project.id, title, description, creatorId: agentUserId })
  tellProject(cloud, project.id, 'card:created', { card: toCard(cloud, card) })
  const scopeId = defaultScopeOf(cloud, project.id)?.id
  // Without a default scope the card exists but gets no place; in a scope without columns its
  // column is null.
  if (scopeId) placeInSight(cloud, card, { scopeId, columnId: columnsOfScope(cloud, scopeId)[0]?.id ?? null })
  return { cardId: card.id, title }
}

/** One on the same subject is written anew, unless a person has changed it meanwhile. */
function writeDocument(cloud: Cloud, actor: Actor, input: Input) {
  const { workspaceId, agentUserId, projectId, cardId } = actor
  const [title, content] = [textOf(input['title']), textOf(input['content'])]
  // Either of the two is enough: a document may lack a title or a text, but not both.
  if (!title && !content) return undefined
  // The title must match exactly, and the agent must have been the last to update the document.
  // Once somebody else has, the next call adds a second document with the same title.
  const isOwn = (row: DocumentRow) =>
    !row.archivedAt &&
    row.workspaceId === workspaceId &&
    row.title === title &&
    row.updatedById === agentUserId &&
    (row.projectId ?? null) === projectId
  const known = documents(cloud).find(isOwn)
  if (known) {
    // Goes up by one with each rewrite, so that 3 becomes 4 when the text is replaced.
    const contentRevision = known.contentRevision + 1
    documents(cloud).change(known.id, { content, contentRevision, updatedAt: now() })
    return { documentId: known.id, title }
  }
  const place = projectId
    ? ({ contextType: 'project', contextId: projectId } as const)
    : ({ contextType: 'workspace', contextId: workspaceId } as const)
  const document = addDocument(cloud, { ...place, projectId, workspaceId, ownerId: agentUserId, title, content })
  // Only a new document is linked to the mission's card. Rewriting a known one leaves its links as
  // they are.
  if (cardId) documentLinks(cloud).add({ cardId, documentId: document.id, linkedAt: now() })
  return { documentId: document.id, title }
}

/** Puts a card into a column. In the last one it is done. */
export function moveCard(cloud: Cloud, card: CardRow, column: ScopeColumn) {
  placeInSight(cloud, card, { scopeId: column.scopeId, columnId: column.id })
  settleStatus(cloud, card, column)
}

const CARD = {
  title: 'text',
  description: 'text',
  priority: ['low', 'medium', 'high', 'urgent'],
  startDate: 'text?',
  dueDate: 'text?',
} as const

/** What the tools do to the workspace. One that is missing here does nothing, and says so. */
const DEEDS: Record<string, (cloud: Cloud, actor: Actor, input: Input) => object | undefined> = {
  create_card: createCard,
  // An entry without a title is left out and the others are still made: three entries of which one
  // has no title give two cards. It only counts as not done when no card came of it.
  create_cards_bulk(cloud, actor, input) {
    const wanted = Array.isArray(input['cards']) ? (input['cards'] as Input[]) : []
    const made = wanted.flatMap((card) => createCard(cloud, actor, card) ?? [])
    return made.length ? { cards: made } : undefined
  },
  update_card(cloud, actor, input) {
    const card = cardFor(cloud, actor, input)
    const fields = fieldsOf<Record<string, never>>(input, CARD)
    // The stored title comes first and the changed fields after it, so the answer names the card
    // even when its title wasn't touched.
    return card && Object.keys(fields).length
      ? { title: changeCard(cloud, card.id, fields).title, ...fields }
      : undefined
  },
  move_card(cloud, actor, input) {
    const card = cardFor(cloud, actor, input)
    const column = columnFor(cloud, card, input)
    if (!card || !column) return undefined
    // A card that still waits for others may move about the board, but not into a final column.
    // The check belongs to this tool; `moveCard` itself doesn't make it.
    if (progressOf(cloud, column).isFinal && dependencyStateOf(cloud, card.id).isBlocked) return undefined
    moveCard(cloud, card, column)
    return { cardId: card.id, column: column.name }
  },
  assign_card(cloud, actor, input) {
    const card = cardFor(cloud, actor, input)
    const userId = textOf(input['userId']) || textOf(input['assigneeId'])
    const isHere = ({ userId: known }: { userId: string }) => known === userId
    // Only members of the card's project can be assigned, so an unknown id changes nothing.
    if (!card || !membersOfProject(cloud, card.projectId).some(isHere)) return undefined
    // Adds to those already assigned and replaces nobody. The set keeps a repeated call from
    // listing a person twice: a and b plus b stays a and b.
    changeCard(cloud, card.id, { assigneeIds: [...new Set([...card.assigneeIds, userId])] })
    return { cardId: card.id, userId }
  },
  add_comment(cloud, actor, input) {
    const card = cardFor(cloud, actor, input)
    const content = textOf(input['content']) || textOf(input['comment'])
    return card && content ? { commentId: addComment(cloud, card, actor.agentUserId, { content }).id } : undefined
  },
  create_mission_document: writeDocument,
  save_memory(cloud, { workspaceId, agentUserId }, input) {
    const [title, value] = [textOf(input['title']), textOf(input['value']) || textOf(input['content'])]
    if (!value) return undefined
    const agentConfigId = agentOfUser(cloud, agentUserId)?.id ?? null
    // Without a title, the first 80 characters of the value stand in for it.
    return { memoryId: addMemory(cloud, { workspaceId, agentConfigId, title: title || value.slice(0, 80), value }).id }
  },
}

/** Does what an agent's tool is for, and answers with what there is now; nothing when it could not. */
export const carryOut = (cloud: Cloud, actor: Actor, toolId: string, input: Input): object | undefined =>
  DEEDS[toolId]?.(cloud, actor, input)

/** Whether approving a tool can lead to anything here. */
export const canCarryOut = (toolId: string) => Object.hasOwn(DEEDS, toolId)
