import { callJson, workspaceApiPath, query } from './client.ts'
import { EMPTY_REPORTS } from './empty-cockpit-reports.ts'
import { filling } from './plain-parts.ts'

/** What widgets that load themselves get: everything is counted by the cloud, from what the reader may open. */

export interface MyDayCard {
  id: string
  title: string
  projectId: string
  projectName: string
  dueDate: string
  bucket: 'overdue' | 'today' | 'soon'
}
export interface MyDayReport {
  counts: { overdue: number; today: number }
  cards: MyDayCard[]
  decisions: { id: string; title: string }[]
}

export interface ThroughputReport {
  /** Oldest first; the last one is the current week. */
  weeks: { weekStart: string; completed: number }[]
  totalCompleted: number
  avgPerWeek: number
  medianCycleDays: number
  p75CycleDays: number
}

export interface AgingWipCard {
  id: string
  title: string
  projectName: string
  status: string
  ageDays: number
}
export interface AgingWipReport {
  lanes: { status: string; count: number }[]
  /** Oldest first. */
  cards: AgingWipCard[]
  p50: number
  p85: number
  /** How many finished cards the two rest on. */
  sampleSize: number
  maxAge: number
  totalOpen: number
  breaching: number
}

export interface CyclePoint {
  id: string
  title: string
  projectName: string
  completedAt: string
  cycleDays: number
}
export interface CycleScatterReport {
  windowDays: number
  points: CyclePoint[]
  p50: number
  p85: number
  maxCycle: number
  total: number
  breaching: number
}

export interface SwimlaneRun {
  /** The cockpit mission that it works for, or its own id: several runs can share it. */
  id: string
  label: string
  start: string
  /** Null while it goes on. */
  end: string | null
  status: string
  resolution?: string
}
export interface AgentSwimlanesReport {
  windowStart: string
  windowEnd: string
  totalRuns: number
  running: number
  failed: number
  lanes: { agentId: string; name: string; runs: SwimlaneRun[] }[]
}

export interface ProposalFlowReport {
  total: number
  pending: number
  /** Accepted and carried out; `failed` and `running` were accepted too. */
  approved: number
  failed: number
  running: number
  rejected: number
  expired: number
}

export type DuePriority = 'high' | 'medium' | 'low' | 'none'
export interface DueDateLoadReport {
  horizonDays: number
  totalDue: number
  overdue: number
  avgPerDay: number
  days: ({ date: string } & Record<DuePriority, number>)[]
}

export interface CalendarEntry {
  id: string
  date: string
  title: string
  priority: DuePriority
  projectId?: string
  projectName?: string
}
export interface CalendarReport {
  today: string
  overdue: number
  totalInWindow: number
  entries: CalendarEntry[]
}

export interface WorkloadMember {
  userId: string
  name: string
  wip: number
  over: boolean
}
export interface WorkloadReport {
  limit: number
  totalOpen: number
  unassigned: number
  members: WorkloadMember[]
}

export interface PipelineReliability {
  id: string
  name: string
  runs: number
  failed: number
  successRate: number
}
export interface ReliabilityReport {
  totalRuns: number
  succeeded: number
  failed: number
  running: number
  successRate: number
  pipelines: PipelineReliability[]
}

export interface CurrentSprint {
  name: string
  completed: number
  total: number
  elapsedPct: number
  progressPct: number
  onTrack: boolean
  daysLeft: number
}
export interface SprintVelocityReport {
  sprints: { id: string; name: string; completed: number; total: number; current: boolean }[]
  avgVelocity: number
  current: CurrentSprint | null
}

export interface KnowledgeFreshnessReport {
  total: number
  fresh: number
  aging: number
  stale: number
  freshPct: number
  stalest: { id: string; title: string; daysStale: number }[]
}

export interface StaleCard {
  id: string
  title: string
  projectId: string
  projectName: string
  daysStale: number
}
export interface StaleCardsReport {
  thresholdDays: number
  total: number
  cards: StaleCard[]
}

/** What is asked is text, since a 0 is a question too. What an answer leaves out is as in an empty workspace. */
async function report<Report extends object>(
  org: string,
  ws: string,
  name: keyof typeof EMPTY_REPORTS,
  asked: Record<string, string | undefined> = {},
): Promise<Report> {
  const path = workspaceApiPath(org, ws)`/cockpit/views/${name}` + query(asked)
  const empty: Record<string, unknown> = EMPTY_REPORTS[name]
  const lists = Object.keys(empty).filter((part) => Array.isArray(empty[part]))
  const told = await callJson<Report>('GET', path, 'api.cockpitViews.fetchError', {
    lists: lists.map((list) => `${list}?`),
  })
  // A figure that is null is unknown, and no 0.
  const isTold = ([part, value]: [string, unknown]) => value !== null || typeof empty[part] !== 'object'
  return { ...empty, ...Object.fromEntries(Object.entries(told).filter(isTold)) } as Report
}

export const fetchMyDay = (org: string, ws: string) => report<MyDayReport>(org, ws, 'my-day')
export const fetchThroughput = (org: string, ws: string) => report<ThroughputReport>(org, ws, 'throughput')
export const fetchAgingWip = (org: string, ws: string) => report<AgingWipReport>(org, ws, 'aging-wip')
export const fetchCycleScatter = (org: string, ws: string, days?: number) =>
  report<CycleScatterReport>(org, ws, 'cycle-scatter', { days: days?.toString() })
const fillLane = filling<AgentSwimlanesReport['lanes'][number]>({ name: '', runs: [] })
export async function fetchAgentSwimlanes(org: string, ws: string, hours?: number) {
  const told = await report<AgentSwimlanesReport>(org, ws, 'agent-swimlanes', { hours: hours?.toString() })
  told.lanes.forEach(fillLane)
  return told
}
export const fetchProposalFlow = (org: string, ws: string, days?: number) =>
  report<ProposalFlowReport>(org, ws, 'proposal-flow', { days: days?.toString() })
export const fetchDueDateLoad = (org: string, ws: string, days?: number) =>
  report<DueDateLoadReport>(org, ws, 'due-date-load', { days: days?.toString() })
/** A month reads "2026-03". */
export const fetchCalendar = (org: string, ws: string, month?: string) =>
  report<CalendarReport>(org, ws, 'calendar', { month })
export const fetchWorkload = (org: string, ws: string, limit?: number) =>
  report<WorkloadReport>(org, ws, 'workload', { limit: limit?.toString() })
export const fetchReliability = (org: string, ws: string) => report<ReliabilityReport>(org, ws, 'reliability')
export const fetchSprintVelocity = (org: string, ws: string) => report<SprintVelocityReport>(org, ws, 'sprint-velocity')
export const fetchKnowledgeFreshness = (org: string, ws: string) =>
  report<KnowledgeFreshnessReport>(org, ws, 'knowledge-freshness')
export const fetchStaleCards = (org: string, ws: string, days?: number) =>
  report<StaleCardsReport>(org, ws, 'stale', { days: days?.toString() })
