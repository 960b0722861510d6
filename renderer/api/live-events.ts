import { isWholeFor, type Needs } from './sound-replies.ts'

const within = (record: string, ...fields: string[]) => fields.map((field) => `${record}.${field}`)

const CARD: Needs = {
  lists: ['card.labelIds', 'card.assignees', 'card.checklist?', 'card.dependencyState.blockers?'],
  texts: within('card', 'id', 'title'),
}
const CONVERSATION: Needs = { texts: ['id', 'name'] }
const MESSAGE: Needs = { texts: ['id', 'conversationId', 'createdAt'] }
const SCOPE: Needs = { texts: within('scope', 'id', 'name') }
const COLUMN: Needs = { texts: within('column', 'id', 'scopeId', 'name') }
const PLACE: Needs = { texts: ['scopeId', 'scopeTask.id', 'scopeTask.taskId'] }

/** What the page can't do without where it takes the record of an event over as it comes. */
const NEEDS: Record<string, Needs> = {
  'card:created': CARD,
  'card:updated': CARD,
  'chat:conversation.created': CONVERSATION,
  'chat:conversation.updated': CONVERSATION,
  'chat:message.created': MESSAGE,
  'chat:message.updated': MESSAGE,
  'chat:participants.updated': { lists: ['participants'], texts: ['participants.userId'] },
  'chat:reaction.updated': MESSAGE,
  'column:created': COLUMN,
  'column:updated': COLUMN,
  'columns:reordered': { lists: ['columns'], texts: within('columns', 'id', 'scopeId', 'name') },
  'comment:created': {
    lists: ['comment.reactions', 'comment.attachments'],
    texts: within('comment', 'id', 'content', 'createdAt'),
  },
  'project:created': { texts: ['id', 'name'] },
  'project:updated': { texts: ['id', 'name?'] },
  'scope:created': SCOPE,
  'scope:updated': SCOPE,
  'scopeTask:added': PLACE,
  'scopeTask:moved': PLACE,
}
const checks = new Map(Object.entries(NEEDS).map(([name, needs]) => [name, isWholeFor(needs)]))

/** Whether a list of records has one that is none, however deep. */
function hasHole(part: unknown): boolean {
  if (typeof part !== 'object' || part === null) return false
  const parts: unknown[] = Object.values(part)
  if (Array.isArray(part) && parts.includes(null) && parts.every((row) => typeof row === 'object')) return true
  return parts.some(hasHole)
}

/** Whether an event can be taken at its word. One that can't is as good as missed: what it tells is asked for. */
export function isReadableEvent(name: string, payload: unknown): boolean {
  if (payload === undefined) return true
  if (typeof payload !== 'object' || payload === null || Array.isArray(payload)) return false
  return (checks.get(name)?.(payload) ?? true) && !hasHole(payload)
}
