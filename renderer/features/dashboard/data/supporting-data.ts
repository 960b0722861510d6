import { getAgentStatsSummary, type AgentStatsSummary } from '../../../api/agents.ts'
import { listDocumentSummaries, type DocumentSummary } from '../../../api/documents.ts'
import { listProposals, type ToolProposal } from '../../../api/missions.ts'
import { getOrganizationAiUsage, type OrganizationAiUsage } from '../../../api/organizations.ts'
import { listPendingPipelineApprovals, type PendingPipelineApproval } from '../../../api/pipeline-runs.ts'
import { listPipelines, type Pipeline } from '../../../api/pipelines.ts'
import type { ProjectPortfolio } from '../../../api/projects.ts'
import { getProjectPhaseTracking, getProjectRoadmap, getProjectRoadmapProgress } from '../../../api/roadmap.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { DashboardRoadmapEntry } from '../../cockpit/public.ts'
import { createTurns } from './in-turns.ts'

const MOST_ROADMAPS = 8
const MOST_AT_ONCE = 6

/** In the order of their weight: the first that fails is the one that people are told of. */
const PARTS = [
  'pipelines',
  'pendingApprovals',
  'agentPendingProposals',
  'agentsSummary',
  'aiUsage',
  'documents',
] as const

export interface SupportingData {
  pipelines: readonly Pipeline[]
  pendingApprovals: readonly PendingPipelineApproval[]
  agentPendingProposals: readonly ToolProposal[]
  agentsSummary: AgentStatsSummary | null
  aiUsage: OrganizationAiUsage | null
  documents: readonly DocumentSummary[]
  documentsTotal: number
  roadmaps: readonly DashboardRoadmapEntry[]
  /** What went wrong first. Everything else is there all the same. */
  error: string | null
  /** Why a part is as it was before, or empty. */
  errors: Partial<Record<(typeof PARTS)[number], string>>
}

export const NO_SUPPORTING_DATA: SupportingData = {
  pipelines: [],
  pendingApprovals: [],
  agentPendingProposals: [],
  agentsSummary: null,
  aiUsage: null,
  documents: [],
  documentsTotal: 0,
  roadmaps: [],
  error: null,
  errors: {},
}

interface Asked {
  orgSlug: string
  wsSlug: string
  projects: ProjectPortfolio['projects']
  canApprove: boolean
  canUseAi: boolean
  /** Whoever helps from outside sees no bills. */
  isLookingOn: boolean
}

/** Reads what stands beside the dashboard. A part that fails keeps what was known of it. */
export async function readSupportingData(asked: Asked, before = NO_SUPPORTING_DATA): Promise<SupportingData> {
  const { orgSlug, wsSlug, projects, canApprove, canUseAi, isLookingOn } = asked
  const inTurn = createTurns(MOST_AT_ONCE)
  /** In the order of `PARTS`, then those of the roadmaps. */
  const errors: (string | undefined)[] = []
  let asking = 0
  const part = async <Value>(known: Value, fallback: TextKey, read: () => Promise<Value>): Promise<Value> => {
    const place = asking++
    try {
      return await inTurn(read)
    } catch (error) {
      errors[place] = safeErrorMessage(error, text(fallback))
      return known
    }
  }

  const [pipelines, pendingApprovals, proposals, agentsSummary, aiUsage, documents] = [
    part(before.pipelines, 'pipelines.api.fetchError', () => listPipelines(orgSlug, wsSlug)),
    part(before.pendingApprovals, 'pipelines.api.fetchError', async () =>
      canApprove ? listPendingPipelineApprovals(orgSlug, wsSlug) : [],
    ),
    part(before.agentPendingProposals, 'api.agents.loadProposalsFailed', async () =>
      canUseAi ? (await listProposals(orgSlug, wsSlug)).filter(({ status }) => status === 'pending') : [],
    ),
    part(before.agentsSummary, 'api.agents.fetchStatsFailed', () => getAgentStatsSummary(orgSlug, wsSlug)),
    part(before.aiUsage, 'api.organizations.fetchAiUsageError', async () =>
      isLookingOn ? null : getOrganizationAiUsage(orgSlug),
    ),
    part({ data: before.documents, total: before.documentsTotal }, 'api.documents.fetchError', () =>
      listDocumentSummaries(orgSlug, wsSlug),
    ),
  ]
  const roadmaps = projects.slice(0, MOST_ROADMAPS).map(async ({ id, name }): Promise<DashboardRoadmapEntry> => {
    const known = before.roadmaps.find(({ projectId }) => projectId === id)
    const [roadmap, progress, phaseTracking] = await Promise.all([
      part(known?.roadmap ?? null, 'api.projects.fetchRoadmapError', () => getProjectRoadmap(orgSlug, wsSlug, id)),
      part(known?.progress ?? null, 'api.projects.fetchRoadmapProgressError', () =>
        getProjectRoadmapProgress(orgSlug, wsSlug, id),
      ),
      part(known?.phaseTracking ?? null, 'api.projects.fetchPhaseTrackingError', () =>
        getProjectPhaseTracking(orgSlug, wsSlug, id),
      ),
    ])
    return { projectId: id, projectName: name, roadmap, progress, phaseTracking }
  })
  const { data, total } = await documents
  const read = {
    pipelines: await pipelines,
    pendingApprovals: await pendingApprovals,
    agentPendingProposals: await proposals,
    agentsSummary: await agentsSummary,
    aiUsage: await aiUsage,
    documents: data,
    documentsTotal: total,
    roadmaps: await Promise.all(roadmaps),
  }
  return {
    ...read,
    error: errors.find((error) => error !== undefined) ?? null,
    errors: Object.fromEntries(PARTS.flatMap((name, at) => (errors[at] === undefined ? [] : [[name, errors[at]]]))),
  }
}
