import { call, callJson, callList, given, inTime, workspaceApiPath, query } from './client.ts'
import { CardDescriptionConflictError, CardGoneError } from './errors.ts'
import { readStructure, type CardAiStructure } from './card-structure.ts'
import { fillParts } from './plain-parts.ts'
import {
  isAnythingInPart,
  isShortened,
  noteReading,
  refuseReadInPart,
  soundRows,
  wasReadInPart,
} from './sound-replies.ts'

export type CardStatus = 'open' | 'in_progress' | 'done' | 'cancelled'
export type CardPriority = 'low' | 'medium' | 'high'

export interface ChecklistItem {
  id: string
  title: string
  done: boolean
  order: number
}

export interface CardAssignee {
  userId: string
  name: string
  email: string
  isAgent: boolean
  order: number
}

export interface CardDependencyState {
  isBlocked: boolean
  blockers: { cardId: string; title: string; status: CardStatus; archived: boolean; deleted: boolean }[]
}

export type InheritableField = 'assignees' | 'startDate' | 'dueDate' | 'priority' | 'labels'
type InheritedFields = Partial<Record<InheritableField, boolean>>

export interface Card {
  id: string
  number: number | null
  title: string
  description: string
  status: CardStatus
  archived: boolean
  projectId: string
  /** The column and the place in it that the card has in the default scope. */
  columnId?: string | null
  order: number
  parentTaskId: string | null
  priority: CardPriority | null
  /** Year-month-day. */
  startDate: string | null
  dueDate: string | null
  labelIds: string[]
  assignees: CardAssignee[]
  /** The single assignee of older cards. */
  assigneeId?: string | null
  checklist: ChecklistItem[]
  /** Custom field id to its value. */
  customFields: Record<string, string | number | null>
  subtaskCount: number
  subtaskDoneCount: number
  commentCount: number
  attachmentCount: number
  /** Null inherits the project's workflow. */
  pipelineId: string | null
  dependencyState: CardDependencyState
  cardAttentionState: 'none' | 'needs_input' | 'blocked'
  openAttentionCount: number
  blockingAttentionCount: number
  latestAttentionSummary: string | null
  pendingApprovalCount: number
  activeMissionRunId: string | null
  activeMissionStatus: string | null
  aiStructure: CardAiStructure | null
  roadmapDeliverableId: string | null
  agentContextSettings: { readProjectBrief?: boolean } | null
  /** What a subtask takes over from its parent. */
  inheritedFields?: InheritedFields & { customFields?: Record<string, boolean> }
  inheritanceState?: {
    /** `customFields` stands for every one of them. */
    overrides: InheritedFields & { customFields?: boolean }
    customFieldOverrides: Record<string, boolean>
  }
  createdAt: string
  updatedAt: string
}

/** A child card: `parentTaskId` names its parent. */
export type Subtask = Card

export interface CardPatch {
  title?: string
  description?: string
  /** The description that the edit started from: the cloud refuses to overwrite a newer one. */
  baseDescription?: string
  checklist?: Omit<ChecklistItem, 'id'>[] | ChecklistItem[]
  labelIds?: string[]
  assigneeIds?: string[]
  startDate?: string | null
  dueDate?: string | null
  priority?: CardPriority | null
  pipelineId?: string | null
  customFields?: Record<string, string | number | null>
  inheritanceReset?: { fields?: InheritableField[]; customFieldIds?: string[] }
  agentContextSettings?: { readProjectBrief?: boolean }
  status?: CardStatus
  /** Why the card closes although what it depends on is still open. */
  dependencyOverrideReason?: string
  archived?: boolean
  /** Hangs the card under another one, or under none. */
  parentTaskId?: string | null
  aiStructure?: CardAiStructure | null
}

export interface CardInput {
  title: string
  description?: string
  startDate?: string | null
  dueDate?: string | null
  priority?: CardPriority | null
  assigneeId?: string | null
  assigneeIds?: readonly string[]
  labelIds?: readonly string[]
  customFields?: Record<string, string | number | null>
  checklist?: readonly Omit<ChecklistItem, 'id'>[]
}

export interface CardPage {
  data: Card[]
  page: number
  total: number
  totalPages: number
}

export const CARD_PAGE_SIZE = 200
/** How many pages of a long list travel at once. */
const PAGES_AT_ONCE = 4

/** Whether agents that work on the card may read the project's brief: unless the card says no. */
export const READ_PROJECT_BRIEF_SETTING = 'readProjectBrief'
export const isProjectBriefReadAllowed = (settings: Card['agentContextSettings'] | undefined) =>
  settings?.[READ_PROJECT_BRIEF_SETTING] !== false

interface PageOptions {
  page?: number
  limit?: number
  archived?: 'archived' | 'all'
  signal?: AbortSignal
}

/** What every card tells, wherever it shows: one that comes without it stands beside the others. */
const PLAIN = {
  title: '',
  description: '',
  labelIds: [],
  assignees: [],
  checklist: [],
  customFields: {},
  dependencyState: { isBlocked: false, blockers: [] },
  cardAttentionState: 'none',
  pendingApprovalCount: 0,
  subtaskDoneCount: 0,
  createdAt: '',
  updatedAt: '',
} satisfies Partial<Card>
function fillCard(card: Card): Card {
  fillParts(fillParts(card, PLAIN).dependencyState, PLAIN.dependencyState)
  return card
}
/** What is sent for each list of a card that is saved as a whole. Without labels, people or steps there are none. */
const SAVED_AS = { labelIds: 'labelIds', assignees: 'assigneeIds', checklist: 'checklist' } as const
const SAVED_LISTS = Object.entries(SAVED_AS) as [keyof typeof SAVED_AS, string][]
const note = (sent: string, { id }: Card, isInPart: boolean) => {
  if (isInPart || isAnythingInPart()) noteReading(`${sent} ${id}`, isInPart)
}
const readable = (cards: readonly Card[]) =>
  soundRows(cards, 'api.cards.fetchError').map((card) => {
    const isTold = typeof card.title === 'string'
    for (const [list, sent] of SAVED_LISTS) {
      const isOther = card[list] != null && !Array.isArray(card[list])
      note(sent, card, isOther || isShortened(card, list))
      if (isOther) card[list] = []
    }
    // Older cards have a single assignee, and may lack the list.
    if (!isTold && card.assignees === null && !card.assigneeId) note('assigneeIds', card, true)
    for (const step of (card.checklist ?? []) as (Partial<ChecklistItem> | null)[]) {
      // Without its words it would be stored without them. One that was never ticked may not say so.
      if (typeof step?.title === 'string') step.done ??= false
      else {
        note('checklist', card, true)
        if (step) step.title = ''
      }
    }
    // A structuring begins with what the card says, and AI is told that for as long as it goes on.
    const isUntold = !isTold || (isAnythingInPart() && wasReadInPart(`checklist ${card.id}`))
    note('aiStructure', card, card.aiStructure ? !readStructure(card.aiStructure) : isUntold)
    return fillCard(card)
  })

/**
 * A card that was just made or changed, as all screens read it. What isn't told is as it was, or as on a card on which
 * nothing is set.
 */
export const toldCard = (told: Card, known?: Card): Card => fillCard({ ...known, ...told })

async function fetchPage(
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  filters: PageOptions & { search?: string },
): Promise<Partial<CardPage> | Card[]> {
  const reply = await callJson<Partial<CardPage> | Card[]>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards` +
      query({
        page: filters.page,
        limit: filters.limit,
        archived: filters.archived,
        search: filters.search?.trim(),
      }),
    'api.cards.fetchError',
    { signal: filters.signal, mayBeList: true },
  )
  if (Array.isArray(reply)) return readable(reply)
  return reply.data ? { ...reply, data: readable(reply.data) } : reply
}

export const listCardsPage = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  options: PageOptions & { search?: string } = {},
) => fetchPage(orgSlug, wsSlug, projectId, options) as Promise<CardPage>

/** Whether a card is still on its boards, or with `archived` anywhere. Its title finds it among thousands. */
export async function isCardThere(
  at: readonly [orgSlug: string, wsSlug: string, projectId: string],
  { id, title }: { id: string; title?: string | undefined },
  archived?: 'all',
) {
  const { data } = await listCardsPage(...at, { search: title, archived, limit: CARD_PAGE_SIZE })
  return data.length >= CARD_PAGE_SIZE || data.some((card) => card.id === id)
}

export const listArchivedCards = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  options: Omit<PageOptions, 'archived'> & { search?: string } = {},
) => listCardsPage(orgSlug, wsSlug, projectId, { ...options, archived: 'archived' })

interface ListOptions extends PageOptions {
  /** Told of the first cards when more than one round of pages follows. */
  onFirst?(cards: readonly Card[]): void
}

/** Every card of a project, in order, or one page of it. */
export async function listCards(
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  { onFirst, ...options }: ListOptions = {},
) {
  if (options.page) return (await listCardsPage(orgSlug, wsSlug, projectId, options)).data
  const limit = options.limit || CARD_PAGE_SIZE
  const read = (page: number) => fetchPage(orgSlug, wsSlug, projectId, { ...options, page, limit })
  const first = await read(1)
  if (Array.isArray(first)) return first
  const cards = [...(first.data ?? [])]
  const last = first.totalPages ?? 1
  if (last > PAGES_AT_ONCE + 1) onFirst?.(cards)
  for (let from = 2; from <= last; from += PAGES_AT_ONCE) {
    const count = Math.min(PAGES_AT_ONCE, last - from + 1)
    const pages = await Promise.all(Array.from({ length: count }, (_, at) => read(from + at)))
    for (const page of pages) cards.push(...(Array.isArray(page) ? page : (page.data ?? [])))
  }
  return uniqueById(cards)
}

/** Rows that slid to the next page while the pages were read come once: at their first place, as last seen. */
export const uniqueById = <Row extends { id: string }>(rows: readonly Row[]): Row[] => [
  ...new Map(rows.map((row) => [row.id, row])).values(),
]

const cardBody = ({ title, description, assigneeIds, labelIds, customFields, checklist, ...input }: CardInput) => ({
  title: title.trim(),
  description: description?.trim() ?? '',
  ...given({
    startDate: input.startDate,
    dueDate: input.dueDate,
    priority: input.priority,
    assigneeId: input.assigneeId,
    assigneeIds,
    labelIds: labelIds?.length && labelIds,
    customFields: customFields && Object.keys(customFields).length && customFields,
    checklist: checklist?.length && checklist,
  }),
})

export const createCardInColumn = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  columnId: string,
  input: CardInput,
) =>
  callJson<Card>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/columns/${columnId}/cards`,
    'api.cards.createError',
    { json: cardBody(input) },
  )

export const createCard = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  { scopeId, ...input }: CardInput & { scopeId?: string | undefined },
) =>
  callJson<Card>('POST', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards`, 'api.cards.createTaskError', {
    json: { ...cardBody(input), ...given({ scopeId }) },
  })

export async function updateCard(
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  changes: CardPatch,
) {
  for (const sent of Object.values(SAVED_AS))
    if (changes[sent]) refuseReadInPart(`${sent} ${cardId}`, 'api.cards.updateError')
  if (changes.aiStructure) refuseReadInPart(`aiStructure ${cardId}`, 'api.cards.updateError')
  if (changes.aiStructure?.context?.subtasks?.includes(''))
    refuseReadInPart(`subtasks ${cardId}`, 'api.cards.updateError')
  return callJson<Card>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}`,
    'api.cards.updateError',
    {
      ...inTime(),
      json: changes,
      refusal({ code, currentDescription: current }, status) {
        if (status === 404 && code === 'CARD_NOT_FOUND') return new CardGoneError()
        return status === 409 && code === 'CARD_DESCRIPTION_CONFLICT'
          ? new CardDescriptionConflictError(typeof current === 'string' ? current : null)
          : undefined
      },
    },
  )
}

export const deleteCard = (orgSlug: string, wsSlug: string, projectId: string, cardId: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}`, 'api.cards.deleteError')

export async function listCardSubtasks(orgSlug: string, wsSlug: string, projectId: string, cardId: string) {
  const subtasks = readable(
    await callList<Subtask>(
      'GET',
      workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/subtasks`,
      'api.cards.fetchSubtasksError',
    ),
  )
  noteReading(
    `subtasks ${cardId}`,
    subtasks.some(({ title }) => !title),
  )
  return subtasks
}

export const createCardSubtask = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  subtask: { title: string; description?: string },
) =>
  callJson<Subtask>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/subtasks`,
    'api.cards.createSubtaskError',
    { json: subtask },
  )

export const deleteSubtask = (orgSlug: string, wsSlug: string, projectId: string, subtaskId: string) =>
  call(
    'DELETE',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/subtasks/${subtaskId}`,
    'api.cards.deleteSubtaskError',
  )
