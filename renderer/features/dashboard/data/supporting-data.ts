import { getAgentStatsSummary, type AgentStatsSummary } from '../../../api/agents.ts'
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
/** Beside the documents, which are read meanwhile: the cloud never gets more than six requests at once. */
const MOST_AT_ONCE = 5

/** In the order of their weight: the first that fails is the one that people are told of. */
const PARTS = ['pipelines', 'pendingApprovals', 'agentPendingProposals', 'agentsSummary', 'aiUsage'] as const

export interface SupportingData {
  pipelines: readonly Pipeline[]
  pendingApprovals: readonly PendingPipelineApproval[]
  agentPendingProposals: readonly ToolProposal[]
  agentsSummary: AgentStatsSummary | null
  aiUsage: OrganizationAiUsage | null
  /** Why a part is as it was before, or empty. */
  errors: Partial<Record<(typeof PARTS)[number], string>>
}

export const NO_SUPPORTING_DATA: SupportingData = {
  pipelines: [],
  pendingApprovals: [],
  agentPendingProposals: [],
  agentsSummary: null,
  aiUsage: null,
  errors: {},
}

interface Place {
  orgSlug: string
  wsSlug: string
}

interface Asked extends Place {
  canApprove: boolean
  canUseAi: boolean
  canReadPipelines: boolean
  /** Whoever helps from outside sees no bills. */
  isLookingOn: boolean
}

/** Reads parts of which each may fail by itself, and then keeps what was known of it. */
function createParts() {
  const inTurn = createTurns(MOST_AT_ONCE)
  /** In the order in which the parts were asked for. */
  const errors: (string | undefined)[] = []
  let asking = 0
  return {
    errors,
    async part<Value>(known: Value, fallback: TextKey, read: () => Promise<Value>): Promise<Value> {
      const place = asking++
      try {
        return await inTurn(read)
      } catch (error) {
        errors[place] = safeErrorMessage(error, text(fallback))
        return known
      }
    },
  }
}

/** Reads the small lists and figures that stand beside the dashboard. */
export async function readSupportingData(asked: Asked, before = NO_SUPPORTING_DATA): Promise<SupportingData> {
  const { orgSlug, wsSlug, canApprove, canUseAi, canReadPipelines, isLookingOn } = asked
  const { errors, part } = createParts()
  const [pipelines, pendingApprovals, agentPendingProposals, agentsSummary, aiUsage] = await Promise.all([
    part(before.pipelines, 'pipelines.api.fetchError', async () =>
      canReadPipelines ? listPipelines(orgSlug, wsSlug) : [],
    ),
    part(before.pendingApprovals, 'pipelines.api.fetchError', async () => {
      if (!canApprove) return []
      const waiting = listPendingPipelineApprovals(orgSlug, wsSlug)
      // Whoever may approve but not read workflows is refused by some clouds: that is no failure.
      return canReadPipelines ? waiting : waiting.catch(() => before.pendingApprovals)
    }),
    part(before.agentPendingProposals, 'api.agents.loadProposalsFailed', async () =>
      canUseAi ? (await listProposals(orgSlug, wsSlug)).filter(({ status }) => status === 'pending') : [],
    ),
    part(before.agentsSummary, 'api.agents.fetchStatsFailed', () => getAgentStatsSummary(orgSlug, wsSlug)),
    part(before.aiUsage, 'api.organizations.fetchAiUsageError', async () =>
      isLookingOn ? null : getOrganizationAiUsage(orgSlug),
    ),
  ])
  return {
    pipelines,
    pendingApprovals,
    agentPendingProposals,
    agentsSummary,
    aiUsage,
    errors: Object.fromEntries(PARTS.flatMap((name, at) => (errors[at] === undefined ? [] : [[name, errors[at]]]))),
  }
}

export interface Roadmaps {
  roadmaps: readonly DashboardRoadmapEntry[]
  /** What went wrong first. */
  error: string | null
}

export const NO_ROADMAPS: Roadmaps = { roadmaps: [], error: null }

/** Reads the roadmaps of the first projects: three requests for each. */
export async function readRoadmaps(
  { orgSlug, wsSlug }: Place,
  projects: ProjectPortfolio['projects'],
  before = NO_ROADMAPS,
): Promise<Roadmaps> {
  const { errors, part } = createParts()
  const roadmaps = await Promise.all(
    projects.slice(0, MOST_ROADMAPS).map(async ({ id, name }): Promise<DashboardRoadmapEntry> => {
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
    }),
  )
  return { roadmaps, error: errors.find((error) => error !== undefined) ?? null }
}
