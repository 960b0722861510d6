import type {
  AdminAiActivityDetail,
  AdminAiActivityItem,
  AdminAiActivityPage,
  AiActivityKind,
  AiModelCatalogEntry,
} from '../../renderer/api/admin-records.ts'
import { accounts } from '../server/accounts.ts'
import { daysAgo } from '../work/admin-places.ts'
import { Refusal, type Call, type Routes } from '../server/api.ts'
import { fieldsOf, newestBy, rowsIn } from '../server/input.ts'
import { missions, type MissionRow } from '../agents/missions.ts'
import { discoverModels, modelCatalog } from '../people/model-catalog.ts'

const ISSUES = ['failed', 'partial', 'blocked', 'needs_input', 'impossible', 'policy_denied', 'execution_error']
const PURPOSES = ['planning', 'execution', 'review']

const routes: Routes = (api, cloud) => {
  /** What the AI did for a mission, as the log of a workspace lists it. */
  const itemsOf = (row: MissionRow): AdminAiActivityItem[] => {
    const { id, createdAt, updatedAt, objective, status, resolutionStatus, project, toolExecutions } = row
    const common = {
      createdAt,
      actor: { name: accounts(cloud).get(row.agentUserId)?.name ?? '' },
      ...(project && { project: { name: project.name }, projectId: project.id }),
    }
    const cost = (tokens: number) => ({ totalTokens: tokens, cost: tokens * 0.000011 })
    return [
      ...PURPOSES.map((label, at) => ({
        ...common,
        ...cost(2100 * (at + 1)),
        id: `${id}-${at}`,
        kind: 'call' as const,
        label,
        status: 'completed',
        model: 'quillon-large',
        durationMs: 1400 + at * 900,
      })),
      ...toolExecutions.map((tool) => ({
        ...common,
        id: tool.id,
        kind: 'tool' as const,
        label: tool.toolId,
        status: tool.status,
        durationMs: tool.durationMs,
      })),
      {
        ...common,
        ...cost(12_600),
        id,
        kind: row.kind === 'chat_reply' ? 'reply' : 'mission',
        label: objective,
        status: resolutionStatus && resolutionStatus !== 'done' ? resolutionStatus : status,
        durationMs: Date.parse(updatedAt) - Date.parse(createdAt),
      },
    ]
  }
  const activity = ({ params }: Call, days: number) =>
    missions(cloud)
      .filter(({ workspaceId, createdAt }) => workspaceId === params['workspaceId'] && createdAt > daysAgo(days))
      .flatMap(itemsOf)
      .toSorted(newestBy('createdAt'))

  api.admin.get('/workspaces/:workspaceId/ai-activity', (call): AdminAiActivityPage => {
    const { kind = 'call', days = '30', page, limit = '15', outcome } = call.query
    const all = activity(call, Number(days))
    const count = (wanted: AiActivityKind) => all.filter((item) => item.kind === wanted).length
    const found = all.filter((item) => item.kind === kind && (outcome !== 'issues' || ISSUES.includes(item.status)))
    const { rows, ...rest } = rowsIn(found, page, limit)
    return {
      summary: {
        calls: count('call'),
        tools: count('tool'),
        missions: count('mission'),
        replies: count('reply'),
        cost: all.reduce((sum, { cost = 0 }) => sum + cost, 0),
        toolErrors: all.filter((item) => item.kind === 'tool' && ISSUES.includes(item.status)).length,
      },
      data: rows,
      ...rest,
    }
  })
  api.admin.get('/workspaces/:workspaceId/ai-activity/:kind/:itemId', (call): AdminAiActivityDetail => {
    const item = activity(call, 90).find(({ id }) => id === call.params['itemId'])
    if (!item) throw new Refusal(404, 'NOT_FOUND', 'There is no such entry.')
    const mission = missions(cloud).get(item.id)
    const promptTokens = Math.round((item.totalTokens ?? 0) * 0.8)
    return {
      contentAvailable: Boolean(mission),
      usage: { promptTokens, completionTokens: (item.totalTokens ?? 0) - promptTokens },
      ...(mission && {
        input: mission.objective,
        result: mission.summaryText,
        mission: {
          status: mission.status,
          resolutionStatus: mission.resolutionStatus,
          objective: mission.objective,
          summary: mission.summaryText ?? '',
          ...(mission.card && { card: { id: mission.card.id, projectId: mission.project?.id ?? '' } }),
        },
      }),
      relatedTools: (mission?.toolExecutions ?? []).map(({ id, toolId, status }) => ({ id, toolId, status })),
    }
  })

  api.admin.get('/ai-models', ({ query }) => {
    const { search = '', kind, status, provider } = query
    const all = modelCatalog(cloud).all()
    const count = (wanted: string) => all.filter((model) => model.status === wanted).length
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
