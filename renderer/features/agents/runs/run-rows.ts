import type { AgentRun, MissionRun, ToolProposal } from '../../../api/missions.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'

const STANDARD_STEPS = 20
const MOST_STEPS = 50

/** How many steps a run may take, from what was typed. */
export function readStepBudget(typed: string): number {
  const steps = Number.parseInt(typed, 10) || STANDARD_STEPS
  return Math.min(Math.max(steps, 1), MOST_STEPS)
}

/** A run was answered when it stopped. Since then it may have gone on, which the list of missions tells. */
export function newsOfRun<Run extends AgentRun>(run: Run, missions: readonly MissionRun[]): Run {
  const mission = missions.find(({ id }) => id === run.runId)
  if (!mission || mission.status === run.status) return run
  const status = mission.status === 'queued' ? 'running' : mission.status === 'cancelled' ? 'failed' : mission.status
  return { ...run, status, ...(mission.summaryText && { summary: mission.summaryText }) }
}

/** What the run asks for at a step: never the question of another run that happens to want the same tool. */
export const proposalOfStep = (run: AgentRun, toolId: string, proposals: readonly ToolProposal[]) =>
  proposals.find(
    (proposal) =>
      proposal.status === 'pending' &&
      proposal.actorId === run.agentUserId &&
      proposal.toolId === toolId &&
      (!proposal.missionRunId || proposal.missionRunId === run.runId),
  )

interface RunLook {
  label: TextKey
  variant: BadgeVariant
  isLive?: true
}
const LOOKS: Record<AgentRun['status'], RunLook> = {
  completed: { label: 'agents.run.status.completed', variant: 'success' },
  failed: { label: 'agents.run.status.failed', variant: 'error' },
  budget_exhausted: { label: 'agents.run.status.budgetExhausted', variant: 'warning' },
  awaiting_approval: { label: 'agents.run.status.awaitingApproval', variant: 'ai', isLive: true },
  running: { label: 'agents.run.status.running', variant: 'accent', isLive: true },
}
export const lookOfRun = (status: AgentRun['status']): RunLook => LOOKS[status] ?? LOOKS.failed

const CONFIDENCE: Record<NonNullable<AgentRun['review']>['confidence'], { label: TextKey; tone: string }> = {
  high: { label: 'agents.run.confidence.high', tone: 'text-success' },
  medium: { label: 'agents.run.confidence.medium', tone: 'text-warning' },
  low: { label: 'agents.run.confidence.low', tone: 'text-error' },
}
/** How sure an agent is of its own work. An unknown word counts as little. */
export const lookOfConfidence = (confidence: keyof typeof CONFIDENCE, unknownTone = CONFIDENCE.low.tone) =>
  CONFIDENCE[confidence] ?? { ...CONFIDENCE.low, tone: unknownTone }

const READING = [
  'list_projects',
  'list_columns',
  'list_cards',
  'get_card_details',
  'get_card_comments',
  'get_card_subtasks',
  'get_project_members',
  'get_project_details',
  'get_labels',
]
const CHANGING = ['create_card', 'create_cards_bulk', 'move_card', 'update_card']
const TALKING = ['add_comment', 'assign_card']

export type ToolGroup = 'reading' | 'changing' | 'talking' | 'other'
export function groupOfTool(toolId: string): ToolGroup {
  if (READING.includes(toolId)) return 'reading'
  if (CHANGING.includes(toolId)) return 'changing'
  return TALKING.includes(toolId) ? 'talking' : 'other'
}
