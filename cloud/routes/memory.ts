/*
 * Serves the memories of a workspace: searching, editing, confirming, pinning, settling conflicts
 * and tidying up, and for one agent a list and an upsert. Edits of a single row run through
 * `change`, which looks the row up and stamps `updatedAt`; free-form bodies pass `fieldsIn` first,
 * so that `content` arrives as `value`. Tidying and settling conflicts assign to the rows
 * themselves and so count on the table handing out its own rows.
 */
import type { AgentMemory } from '../../renderer/api/memory.ts'
import { agents } from '../agents/agents.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { fieldsOf, now, numberIn, rowOf, rowsOf } from '../server/input.ts'
import { addMemory, memories, toListedMemory, toMemory, type MemoryRow } from '../agents/memory.ts'

const LISTED = 100

const memoryOf = (call: WorkspaceCall) => rowOf(call, memories(call.cloud), call.params['memoryId'], 'MEMORY_NOT_FOUND')

/**
 * `updatedAt` follows the spread, so no field passed in can override the time of the change. The
 * search sorts by it, so an edited memory moves up among those equally pinned.
 */
const change = (call: WorkspaceCall, fields: Partial<MemoryRow>) =>
  toMemory(call.cloud, memories(call.cloud).change(memoryOf(call).id, { ...fields, updatedAt: now() }))

const FIELDS = {
  key: 'text',
  title: 'text',
  value: 'text',
  content: 'text',
  kind: 'text',
  category: 'text',
  horizon: ['short_term', 'medium_term', 'long_term'],
  status: ['draft', 'active', 'confirmed', 'deprecated', 'conflicted'],
  confidence: 'number',
  tags: 'texts',
} as const

/** The text of a memory has two names on the way. */
function fieldsIn({ body }: WorkspaceCall): Partial<MemoryRow> {
  const { content, ...fields } = fieldsOf<AgentMemory>(body, FIELDS)
  // Compared with '' and not tested for falsiness: a patch may leave the title out and keep the
  // stored one, but it may not blank it. The same goes for `content` below.
  if (fields.title === '') throw new Refusal(400, 'MEMORY_TITLE_REQUIRED', 'A memory needs a title.')
  if (content === '') throw new Refusal(400, 'MEMORY_CONTENT_REQUIRED', 'A memory needs a text.')
  // `content` comes last and wins when a body carries both names: value 'a' with content 'b' is
  // stored as 'b'.
  return { ...fields, ...(content !== undefined && { value: content }) }
}

const isSame = (one: MemoryRow, other: MemoryRow) =>
  one.id !== other.id && one.title.toLowerCase() === other.title.toLowerCase()

/** What tidying up finds: the same thing said twice, contradictions, and what nobody used for long. */
function tidy(call: WorkspaceCall, isDone: boolean) {
  const { agentConfigId } = call.body
  const all = rowsOf(call, memories(call.cloud)).filter((row) => !agentConfigId || row.agentConfigId === agentConfigId)
  const living = all.filter(({ status }) => status !== 'deprecated')
  // Each row is compared only with those before it, so the first of a group survives: of 'Tone',
  // 'tone' and 'TONE' the last two count as said twice.
  const twice = living.filter((row, at) => living.slice(0, at).some((earlier) => isSame(row, earlier)))
  const contradicted = living.filter(({ status }) => status === 'conflicted')
  const proven = living.filter(({ status, confidence }) => status === 'active' && confidence >= 0.9)
  // The lists are complete before the first status changes, so a trial run and a real one report
  // the same counts. A row that is both a duplicate and conflicted counts in both figures.
  if (isDone) {
    for (const row of [...twice, ...contradicted]) row.status = 'deprecated'
    for (const row of proven) row.status = 'confirmed'
  }
  return {
    deduped: twice.length,
    merged: 0,
    conflictsResolved: contradicted.length,
    promoted: proven.length,
    pruned: 0,
  }
}

/** What a whole workspace remembers is for those who settle it; an agent's also for whoever made the agent. */
function assertMayTidy(call: WorkspaceCall) {
  const agent = agents(call.cloud).get(String(call.body['agentConfigId']))
  // Without an agent, or with an unknown one, the left side is undefined and equals no user's id,
  // so the right to manage settings is asked for.
  if (agent?.createdById !== call.user.id) assertMay(call, 'workspace.manage_settings')
}

/** Screens that know an agent by its work name the member that acts for it, the others its settings. */
function rememberingAgentOf(call: WorkspaceCall) {
  const { agentId } = call.params
  // The path value is tried as a member's id first and otherwise taken as the agent's own id; both
  // ways end in the same lookup and the same refusal.
  const named = agents(call.cloud).find(({ userId }) => userId === agentId)
  return rowOf(call, agents(call.cloud), named?.id ?? agentId, 'AGENT_NOT_FOUND')
}

const routes: Routes = (api) => {
  api.workspace.get('/memory', 'workspace.read', (call) => {
    const { q = '', agentConfigId, statuses, horizons, distilled, limit } = call.query
    const words = q.toLowerCase()
    // A filter whose parameter is absent lets every row through; statuses 'active,draft' keeps
    // both kinds. In the sort, a pinned row against an unpinned one gives 1 or -1 and settles the
    // order; equal ones give 0, and then the later `updatedAt` goes first.
    const found = rowsOf(call, memories(call.cloud))
      .filter((row) => !agentConfigId || row.agentConfigId === agentConfigId)
      .filter((row) => !statuses || statuses.split(',').includes(row.status))
      .filter((row) => !horizons || horizons.split(',').includes(row.horizon))
      .filter((row) => !distilled || String(row.distilled) === distilled)
      .filter(({ title, value }) => `${title} ${value}`.toLowerCase().includes(words))
      .toSorted(
        (one, other) => Number(other.pinned) - Number(one.pinned) || other.updatedAt.localeCompare(one.updatedAt),
      )
    // `total` counts the matches before the cut: with 130 found and 100 listed, `truncated` is
    // true.
    const items = found.slice(0, numberIn(limit, LISTED)).map(toListedMemory)
    return { items, total: found.length, truncated: items.length < found.length }
  })
  api.workspace.post('/memory/consolidate', 'ai.use', async (call) => {
    assertMayTidy(call)
    await call.cloud.pause(1)
    // Any mode but 'apply' only counts and changes nothing.
    return tidy(call, call.body['mode'] === 'apply')
  })
  api.workspace.get('/memory/:memoryId', 'workspace.read', (call) => toMemory(call.cloud, memoryOf(call)))
  api.workspace.patch('/memory/:memoryId', 'ai.use', (call) => change(call, fieldsIn(call)))
  api.workspace.post('/memory/:memoryId/confirm', 'ai.use', (call) => change(call, { status: 'confirmed' }))
  api.workspace.post('/memory/:memoryId/deprecate', 'ai.use', (call) => change(call, { status: 'deprecated' }))
  api.workspace.post('/memory/:memoryId/pin', 'ai.use', (call) =>
    change(call, { pinned: call.body['pinned'] === true }),
  )
  api.workspace.post('/memory/:memoryId/resolve-conflict', 'ai.use', (call) => {
    // Both rows are looked up before either is touched, so an unknown id cannot leave the pair
    // half settled.
    const winner = rowOf(call, memories(call.cloud), String(call.body['winnerId']), 'MEMORY_NOT_FOUND')
    const loser = rowOf(call, memories(call.cloud), String(call.body['loserId']), 'MEMORY_NOT_FOUND')
    const link = (direction: string, memoryId: string) => [{ type: 'supersedes', direction, memoryId }]
    // The new link takes the place of whatever links the row had; each of the two points at the
    // other.
    Object.assign(winner, { status: 'active', updatedAt: now(), links: link('outgoing', loser.id) })
    Object.assign(loser, { status: 'deprecated', updatedAt: now(), links: link('incoming', winner.id) })
    return toMemory(call.cloud, memoryOf(call))
  })

  api.workspace.get('/agents/:agentId/memories', 'workspace.read', (call) => {
    const agent = rememberingAgentOf(call)
    return rowsOf(call, memories(call.cloud))
      .filter(({ agentConfigId }) => agentConfigId === agent.id)
      .map((row) => toMemory(call.cloud, row))
  })
  api.workspace.put('/agents/:agentId/memories', 'ai.use', (call) => {
    const agent = rememberingAgentOf(call)
    const key = requiredText(call.body, 'key', 'MEMORY_KEY_REQUIRED')
    const value = requiredText(call.body, 'value', 'MEMORY_VALUE_REQUIRED')
    const known = memories(call.cloud).find((row) => row.agentConfigId === agent.id && row.key === key)
    // The order matters: the key serves as title unless the body brings one, and the checked `key`
    // and `value` come after `fieldsIn`, so `content` in the body cannot displace the required
    // value.
    const fields = { title: key, ...fieldsIn(call), key, value }
    // A key the agent already has is overwritten, so putting the same key twice leaves one memory.
    if (known) return toMemory(call.cloud, memories(call.cloud).change(known.id, { ...fields, updatedAt: now() }))
    return toMemory(
      call.cloud,
      addMemory(call.cloud, { ...fields, workspaceId: call.workspace.id, agentConfigId: agent.id }),
    )
  })
}
export default routes
