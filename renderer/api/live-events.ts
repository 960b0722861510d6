import { isWholeFor, type Needs } from './sound-replies.ts'

const within = (record: string, ...fields: string[]) => fields.map((field) => `${record}.${field}`)

const CARD: Needs = {
  isSavedWhole: true,
  lists: within('card', 'labelIds?', 'assignees?', 'checklist?', 'dependencyState.blockers?'),
  texts: within('card', 'id', 'title'),
}
/** A direct one is named by the other person. */
const CONVERSATION: Needs = { texts: ['id', 'name?'] }
const MESSAGE: Needs = { texts: ['id', 'conversationId', 'createdAt'] }
const SCOPE: Needs = { texts: within('scope', 'id', 'name') }
/** One of the project alone is on no board. */
const COLUMN = ['id', 'scopeId?', 'name']
const PLACE: Needs = { texts: ['scopeId', 'scopeTask.id', 'scopeTask.taskId'] }

/**
 * What the page can't do without where it takes the record of an event over. Lists may be missing where there are none,
 * but one with holes is no list to go on with.
 */
const NEEDS: Record<string, Needs> = {
  'card:created': CARD,
  'card:updated': CARD,
  'chat:conversation.created': CONVERSATION,
  'chat:conversation.updated': CONVERSATION,
  'chat:message.created': MESSAGE,
  'chat:message.updated': MESSAGE,
  'chat:participants.updated': { isSavedWhole: true, lists: ['participants'], texts: ['participants.userId'] },
  'chat:reaction.updated': MESSAGE,
  'column:created': { texts: within('column', ...COLUMN) },
  'column:updated': { texts: within('column', ...COLUMN) },
  'columns:reordered': { isSavedWhole: true, lists: ['columns'], texts: within('columns', ...COLUMN) },
  'comment:created': {
    isSavedWhole: true,
    lists: within('comment', 'reactions?', 'reactions.users?', 'attachments?'),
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

/** Whether an event can be taken at its word. One that can't is as good as missed: what it tells is asked for. */
export function isReadableEvent(name: string, payload: unknown): boolean {
  if (payload === undefined) return true
  if (typeof payload !== 'object' || payload === null || Array.isArray(payload)) return false
  return checks.get(name)?.(payload) ?? true
}
