/*
 * Builds the administrators' view of AI activity in a workspace and manages the catalog of AI
 * models. Activity is not stored as such: each request derives entries from missions and from the
 * agents' messages in conversations, filters them by period and sorts them newest first. Every
 * entry carries a detail function, which the list strips off and the route for a single entry
 * calls. Entries are found again by id and kind, so the ids built here must come out the same on
 * each request.
 */
import type {
  AdminAiActivityDetail,
  AdminAiActivityItem,
  AdminAiActivityPage,
  AiActivityKind,
  AiModelCatalogEntry,
} from '../../renderer/api/admin-records.ts'
import { accounts } from '../server/accounts.ts'
import { conversations, messages, type ConversationRow } from '../chat/chat.ts'
import { answerTokens, daysAgo, MISSION_TOKENS, TOKEN_EUR, wentWrong } from '../work/admin-places.ts'
import { Refusal, type Call, type Routes } from '../server/api.ts'
import { fieldsOf, newestBy, rowsIn } from '../server/input.ts'
import { missions, type MissionRow } from '../agents/missions.ts'
import { discoverModels, modelCatalog } from '../people/model-catalog.ts'

/**
 * The order counts: the position of a purpose sets its share of the tokens, its duration and the
 * number in its id.
 */
const PURPOSES = ['planning', 'execution', 'review']

/** What stands behind an entry, for whoever opens it. */
type Entry = AdminAiActivityItem & { detail(): Omit<AdminAiActivityDetail, 'relatedTools'> }

/**
 * Takes four fifths as prompt and leaves the rest to the completion, so that both add up in spite
 * of rounding: 1001 tokens give 801 and 200. An item without tokens gives 0 and 0.
 */
const usageOf = ({ totalTokens = 0 }: AdminAiActivityItem) => {
  const promptTokens = Math.round(totalTokens * 0.8)
  return { promptTokens, completionTokens: totalTokens - promptTokens }
}
const costOf = (tokens: number) => ({ totalTokens: tokens, cost: tokens * TOKEN_EUR })

const routes: Routes = (api, cloud) => {
  // A missing or unknown user yields an empty name, so callers need no check of their own.
  const actor = (userId: string | null) => ({ name: accounts(cloud).get(userId ?? '')?.name ?? '' })

  /** What the AI did for a mission: its calls, its tools, and the mission itself. */
  const entriesOf = (row: MissionRow): Entry[] => {
    const { id, createdAt, updatedAt, objective, status, resolutionStatus, project, toolExecutions, summaryText } = row
    // All entries of a mission share its createdAt, so they enter or leave a period together.
    const common = {
      createdAt,
      actor: actor(row.agentUserId),
      ...(project && { project: { name: project.name }, projectId: project.id }),
    }
    const mission = {
      status,
      resolutionStatus,
      objective,
      summary: summaryText ?? '',
      ...(row.card && { card: { id: row.card.id, projectId: project?.id ?? '' } }),
    }
    // The shares are one, two and three sixths and add up to MISSION_TOKENS: for 6000 tokens the
    // calls get 1000, 2000 and 3000. With ids such as "m1-0" to "m1-2", a reordering of PURPOSES
    // would make a known id open another call.
    const calls = PURPOSES.map((label, at): Entry => {
      const item = {
        ...common,
        ...costOf((MISSION_TOKENS / 6) * (at + 1)),
        id: `${id}-${at}`,
        kind: 'call' as const,
        label,
        status: 'completed',
        model: 'quillon-large',
        durationMs: 1400 + at * 900,
      }
      const said = { input: objective, result: summaryText ?? '' }
      // Of reviews only the figures are kept.
      const isKept = label !== 'review'
      const trace = { source: 'models', traceId: `${id}-${label}` }
      // Without kept content, input and result are missing from the answer, while usage, mission
      // and trace are still there.
      const detail = () => ({ contentAvailable: isKept, usage: usageOf(item), ...(isKept && said), mission, trace })
      return { ...item, detail }
    })
    // Tools carry neither tokens nor cost, so they add nothing to the cost in the summary.
    const tools = toolExecutions.map((tool): Entry => ({
      ...common,
      id: tool.id,
      kind: 'tool',
      label: tool.toolId,
      status: tool.status,
      durationMs: tool.durationMs,
      // A tool that went wrong gives the summary of its mission as the error.
      detail: () => ({
        contentAvailable: true,
        input: { cardId: row.card?.id ?? null, query: objective },
        result: wentWrong(tool) ? { error: summaryText } : { ok: true },
        mission,
      }),
    }))
    // The last entry stands for the mission as a whole and bears its plain id, by which the detail
    // route finds the related tools. Its status is the resolution where there is one other than
    // 'done', and otherwise the mission's own status.
    return [
      ...calls,
      ...tools,
      {
        ...common,
        ...costOf(MISSION_TOKENS),
        id,
        kind: row.kind === 'chat_reply' ? 'reply' : 'mission',
        label: objective,
        status: resolutionStatus && resolutionStatus !== 'done' ? resolutionStatus : status,
        durationMs: Date.parse(updatedAt) - Date.parse(createdAt),
        detail: () => ({ contentAvailable: true, input: objective, result: summaryText, mission }),
      },
    ]
  }

  /** What agents answered in a conversation. */
  const repliesIn = ({ id, name }: ConversationRow): Entry[] =>
    messages(cloud)
      .of('conversationId', id)
      .flatMap((message, at, all) => {
        // An empty array drops the message from the result. Filtering beforehand would shift the
        // positions that the look at the preceding message relies on.
        if (message.senderType !== 'agent' || message.deletedAt) return []
        const asked = all.find((other) => other.id === message.replyToId)
        const item = {
          ...costOf(answerTokens(message)),
          id: message.id,
          kind: 'reply' as const,
          label: name ?? '',
          status: 'completed',
          createdAt: message.createdAt,
          actor: actor(message.senderUserId),
          model: 'quillon-medium',
          durationMs: 2300,
        }
        // Shows the message that was replied to or, if there is none, the one directly before in
        // the conversation. For a first message all[-1] is undefined, which gives an empty text.
        const conversation = {
          id,
          name: name ?? '',
          precedingMessage: (asked ?? all[at - 1])?.contentText ?? '',
          precedingMessageIsReplyTarget: Boolean(asked),
        }
        const detail = () => ({
          contentAvailable: true,
          usage: usageOf(item),
          conversation,
          result: message.contentText,
        })
        return [{ ...item, detail }]
      })

  // Both routes for activity go through here, so an entry is built the same way for the list and
  // for its detail. The period is open at its start: an entry created exactly at since is left
  // out.
  const activity = ({ params }: Call, days: number) => {
    const since = daysAgo(days)
    const workspaceId = params['workspaceId']!
    return [
      ...missions(cloud).of('workspaceId', workspaceId).flatMap(entriesOf),
      ...conversations(cloud).of('workspaceId', workspaceId).flatMap(repliesIn),
    ]
      .filter(({ createdAt }) => createdAt > since)
      .toSorted(newestBy('createdAt'))
  }

  api.admin.get('/workspaces/:workspaceId/ai-activity', (call): AdminAiActivityPage => {
    const { kind = 'call', days = '30', page, limit = '15', outcome } = call.query
    const all = activity(call, Number(days))
    // Counts over the whole period, before kind and outcome narrow the list, so the summary stays
    // the same when the reader switches between kinds.
    const count = (wanted: AiActivityKind) => all.filter((item) => item.kind === wanted).length
    const found = all.filter((item) => item.kind === kind && (outcome !== 'issues' || wentWrong(item)))
    const { rows, ...rest } = rowsIn(found, page, limit)
    return {
      summary: {
        calls: count('call'),
        tools: count('tool'),
        missions: count('mission'),
        replies: count('reply'),
        cost: all.reduce((sum, { cost = 0 }) => sum + cost, 0),
        toolErrors: all.filter((item) => item.kind === 'tool' && wentWrong(item)).length,
      },
      data: rows.map(({ detail: _detail, ...item }) => item),
      ...rest,
    }
  })
  api.admin.get('/workspaces/:workspaceId/ai-activity/:kind/:itemId', (call): AdminAiActivityDetail => {
    const { kind, itemId } = call.params
    // Looks back 90 days, whatever period the list was asked for; anything older answers 404. Id
    // and kind must both match.
    const item = activity(call, 90).find((entry) => entry.id === itemId && entry.kind === kind)
    if (!item) throw new Refusal(404, 'NOT_FOUND', 'There is no such entry.')
    // Only the entry of the mission itself has an id that is found here. A call such as "m1-0"
    // gets an empty list.
    const tools = missions(cloud).get(item.id)?.toolExecutions ?? []
    return { ...item.detail(), relatedTools: tools.map(({ id, toolId, status }) => ({ id, toolId, status })) }
  })

  api.admin.get('/ai-models', ({ query }) => {
    const { search = '', kind, status, provider } = query
    const all = modelCatalog(cloud).all()
    const count = (wanted: string) => all.filter((model) => model.status === wanted).length
    // The filters narrow the models alone: counts and lastDiscoveredAt describe the whole catalog.
    // A model never seen sorts first as an empty text, and the final || null covers both an empty
    // catalog and one in which no model was ever seen.
    return {
      models: all.filter(
        (model) =>
          `${model.displayName} ${model.modelId}`.toLowerCase().includes(search.toLowerCase()) &&
          (!kind || model.kind === kind) &&
          (!status || model.status === status) &&
          (!provider || model.provider === provider),
      ),
      counts: {
        total: all.length,
        pending: count('pending'),
        approved: count('approved'),
        disabled: count('disabled'),
      },
      lastDiscoveredAt:
        all
          .map(({ lastSeenAt }) => lastSeenAt ?? '')
          .toSorted()
          .at(-1) || null,
    }
  })
  api.admin.post('/ai-models/discover', async () => {
    await cloud.pause(1)
    return discoverModels(cloud)
  })
  api.admin.patch('/ai-models/:modelId', ({ params, body }) => {
    const model = modelCatalog(cloud).get(params['modelId']!)
    if (!model) throw new Refusal(404, 'NOT_FOUND', 'There is no such model.')
    const rules = {
      displayName: 'text',
      status: ['pending', 'approved', 'disabled'],
      family: 'text?',
      category: 'text?',
    } as const
    return modelCatalog(cloud).change(model.id, fieldsOf<AiModelCatalogEntry>(body, rules))
  })
}
export default routes
