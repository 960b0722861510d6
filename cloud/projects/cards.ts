/*
 * Stores cards and derives the rest of what the program sees of them at the time of reading.
 * toCard first lets withParent fill in what a subtask takes over, then adds counts, place,
 * dependencies, attention and the running mission from other tables. Because none of this is
 * written back, a change to a parent shows in its subtasks at the next read. changeCard stores a
 * patch and sends out the derived card; addCard stores one silently.
 */
import type { Card, CardAssignee, CardDependencyState, InheritableField } from '../../renderer/api/cards.ts'
import { accounts } from '../server/accounts.ts'
import { attachments, attentions, comments } from './card-talk.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { hasEnded, missions } from '../agents/missions.ts'
import { projects, tellProject } from './projects.ts'
import { proposals } from '../agents/proposals.ts'
import { blockersOf } from './relations.ts'
import { scopeTasks } from './scopes.ts'

/**
 * Names the fields of Card that are kept as they are; a field left out here has to be derived in
 * toCard.
 */
type Stored =
  | 'id'
  | 'number'
  | 'title'
  | 'description'
  | 'status'
  | 'archived'
  | 'projectId'
  | 'parentTaskId'
  | 'priority'
  | 'startDate'
  | 'dueDate'
  | 'labelIds'
  | 'checklist'
  | 'customFields'
  | 'pipelineId'
  | 'aiStructure'
  | 'roadmapDeliverableId'
  | 'agentContextSettings'
  | 'createdAt'
  | 'updatedAt'

/** What is kept of a card; the rest of what the program sees follows from other rows. */
export interface CardRow extends Pick<Card, Stored> {
  assigneeIds: string[]
  creatorId: string
  /** What a subtask sets by itself instead of taking it from its parent: fields, and custom fields by their id. */
  ownFields: string[]
  /** Somebody has looked at the delivered work. */
  accepted: boolean
}

export const cards = (cloud: Cloud) => cloud.table<CardRow>('cards')

export const cardsOf = (cloud: Cloud, projectId: string) => cards(cloud).filter((card) => card.projectId === projectId)
export const subtasksOf = (cloud: Cloud, cardId: string) => cards(cloud).of('parentTaskId', cardId)

/**
 * Gives a list so that flatMap can drop people whose account is gone. The order is the position in
 * assigneeIds, so it may have gaps: with the second of three missing, 0 and 2 remain.
 */
const toAssignee = (cloud: Cloud, userId: string, order: number): CardAssignee[] => {
  const account = accounts(cloud).get(userId)
  return account ? [{ userId, name: account.name, email: account.email, isAgent: Boolean(account.isAgent), order }] : []
}

/**
 * Two inheritable fields go by another name in the row; rowField translates them, and the others
 * are called the same in both.
 */
const INHERITED = { assignees: 'assigneeIds', labels: 'labelIds' } as const
const FIELDS: InheritableField[] = ['assignees', 'startDate', 'dueDate', 'priority', 'labels']
const rowField = (field: InheritableField) => (field === 'assignees' || field === 'labels' ? INHERITED[field] : field)

/** The card with what it takes from its parent, and which of it. */
function withParent(cloud: Cloud, row: CardRow) {
  // Only the stored row of the parent is read, so a value the parent itself takes over from above
  // is not passed further down.
  const parent = row.parentTaskId ? cards(cloud).get(row.parentTaskId) : undefined
  if (!parent) return { row, inheritance: {} }
  // The row and its customFields are copied because the merge writes into both; without the copies
  // the parent's values would end up in the stored subtask.
  const merged: CardRow = { ...row, customFields: { ...row.customFields } }
  const inherited: Partial<Record<InheritableField, boolean>> = {}
  const overrides: Partial<Record<InheritableField, boolean>> = {}
  for (const field of FIELDS) {
    const name = rowField(field)
    overrides[field] = row.ownFields.includes(field)
    if (overrides[field]) continue
    // The parent's value replaces the subtask's even when it is empty. The field is marked as
    // inherited only if there is something to inherit, that is a non-empty list or a value other
    // than null.
    Object.assign(merged, { [name]: parent[name] })
    inherited[field] = Array.isArray(parent[name]) ? parent[name].length > 0 : parent[name] !== null
  }
  const customFields: Record<string, boolean> = {}
  for (const [id, value] of Object.entries(parent.customFields)) {
    if (row.ownFields.includes(id)) continue
    merged.customFields[id] = value
    customFields[id] = true
  }
  // An id counts as an override only if the subtask also holds a value under it.
  const own = Object.keys(row.customFields).filter((id) => row.ownFields.includes(id))
  return {
    row: merged,
    inheritance: {
      inheritedFields: { ...inherited, customFields },
      inheritanceState: { overrides, customFieldOverrides: Object.fromEntries(own.map((id) => [id, true])) },
    },
  }
}

/** The fields of a patch that a subtask from now on sets by itself. */
export const ownFieldsIn = (fields: Partial<CardRow>) => [
  ...FIELDS.filter((field) => rowField(field) in fields),
  ...Object.keys(fields.customFields ?? {}),
]

export function dependencyStateOf(cloud: Cloud, cardId: string): CardDependencyState {
  // Blockers whose card no longer exists are left out, so they hold nothing back.
  const blockers = blockersOf(cloud, cardId).flatMap((id) => {
    const card = cards(cloud).get(id)
    if (!card) return []
    return [{ cardId: id, title: card.title, status: card.status, archived: card.archived, deleted: false }]
  })
  const isOpen = ({ status, archived }: (typeof blockers)[number]) =>
    !archived && status !== 'done' && status !== 'cancelled'
  // While something is open only the open blockers are listed. Once all are settled the full list
  // is given with isBlocked false, so a reader can still see what the card had waited for.
  const open = blockers.filter(isOpen)
  return { isBlocked: open.length > 0, blockers: open.length ? open : blockers }
}

export function attentionOf(cloud: Cloud, cardId: string) {
  const open = attentions(cloud)
    .of('cardId', cardId)
    .filter(({ status }) => status === 'open')
  const blocking = open.filter(({ kind }) => kind === 'blocker')
  // One open blocker outweighs any number of other open items: two questions and one blocker give
  // 'blocked', with counts of 3 and 1.
  const state: Card['cardAttentionState'] = blocking.length ? 'blocked' : open.length ? 'needs_input' : 'none'
  return {
    cardAttentionState: state,
    openAttentionCount: open.length,
    blockingAttentionCount: blocking.length,
    latestAttentionSummary: open.at(-1)?.title ?? null,
    pendingApprovalCount: proposals(cloud).filter((row) => row.cardId === cardId && row.status === 'pending').length,
  }
}

/** Tells everybody who has the project open what now waits for a person on a card. */
export const tellAttention = (cloud: Cloud, { id: cardId, projectId }: Pick<CardRow, 'id' | 'projectId'>) =>
  tellProject(cloud, projectId, 'card:attention-updated', { cardId, ...attentionOf(cloud, cardId) })

export function toCard(cloud: Cloud, stored: CardRow): Card {
  const { row, inheritance } = withParent(cloud, stored)
  const { assigneeIds, ownFields: _own, accepted: _accepted, creatorId: _creator, ...fields } = row
  const subtasks = subtasksOf(cloud, row.id).filter(({ archived }) => !archived)
  // A card may stand on several boards; column and order come from the first place found.
  const place = scopeTasks(cloud).of('taskId', row.id)[0]
  // Finds one mission that has not ended; without one, both mission fields below are null.
  const mission = missions(cloud)
    .filter(({ card }) => card?.id === row.id)
    .find((run) => !hasEnded(run))
  return {
    ...fields,
    ...inheritance,
    assignees: assigneeIds.flatMap((userId, order) => toAssignee(cloud, userId, order)),
    columnId: place?.columnId ?? null,
    order: place?.order ?? 0,
    subtaskCount: subtasks.length,
    subtaskDoneCount: subtasks.filter(({ status }) => status === 'done').length,
    commentCount: comments(cloud).of('taskId', row.id).length,
    attachmentCount: attachments(cloud)
      .of('cardId', row.id)
      .filter(({ commentId }) => !commentId).length,
    dependencyState: dependencyStateOf(cloud, row.id),
    ...attentionOf(cloud, row.id),
    activeMissionRunId: mission?.id ?? null,
    activeMissionStatus: mission?.status ?? null,
  }
}

type NewCard = Pick<CardRow, 'projectId' | 'title' | 'creatorId'> & Partial<CardRow>

/** Adds a card without a word to anybody; it stands on a board once it is placed there. */
export function addCard(cloud: Cloud, fields: NewCard): CardRow {
  // The project must exist, since its counter is read without a check.
  const project = projects(cloud).get(fields.projectId)!
  // Taking a number moves the project's counter on, so the next card gets the following one. The
  // fields come last and win over the defaults, including a number given by the caller; the
  // counter advances even then.
  return cards(cloud).add({
    number: project.nextNumber++,
    description: '',
    status: 'open',
    archived: false,
    parentTaskId: null,
    priority: null,
    startDate: null,
    dueDate: null,
    labelIds: [],
    assigneeIds: [],
    checklist: [],
    customFields: {},
    pipelineId: null,
    aiStructure: null,
    roadmapDeliverableId: null,
    agentContextSettings: null,
    ownFields: [],
    accepted: false,
    createdAt: now(),
    updatedAt: now(),
    ...fields,
  })
}

/** Changes a card and tells everybody who has its project open. */
export function changeCard(cloud: Cloud, id: string, fields: Partial<CardRow>): Card {
  // The card is derived after the change is stored, so the answer and the message carry the same
  // state, with inherited values filled in.
  const card = toCard(cloud, cards(cloud).change(id, { ...fields, updatedAt: now() }))
  tellProject(cloud, card.projectId, 'card:updated', { card })
  return card
}
