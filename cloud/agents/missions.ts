import { createHash } from 'node:crypto'
import type { MissionResolution, MissionRun, MissionStatus, ToolExecution } from '../../renderer/api/missions.ts'
import type { LocalMission, MissionCompletionPayload, MissionEvent, MissionGuidance } from '../../shared/missions.ts'
import type { ToolCompilation } from '../../shared/runners.ts'
import type { Cloud } from '../server/cloud.ts'
import { now } from '../server/input.ts'
import { tellCockpit } from '../server/rooms.ts'

/** A run of an agent on an objective: what the page follows and, for `local_desktop`, what a computer carries out. */
export interface MissionRow {
  id: string
  workspaceId: string
  /** `card`, `comment_reply`, `chat_reply`, `orchestration`. */
  kind: string
  executionMode: 'cloud' | 'local_desktop'
  agentUserId: string
  launcherUserId: string
  objective: string
  status: MissionStatus
  resolutionStatus: MissionResolution | null
  summaryText: string | null
  project: { id: string; name: string; githubRepoFullName: string | null } | null
  card: (NonNullable<LocalMission['card']> & { id: string; title: string }) | null
  progress: (MissionEvent & { createdAt: string })[]
  toolExecutions: ToolExecution[]
  delegatedFromMissionRunId: string | null
  createdAt: string
  updatedAt: string

  /** The runner that the agent asks for. */
  runner: { provider?: string | null; model?: string | null; options?: Record<string, unknown> | null } | null
  /** The one computer that may take it; any when null. */
  targetHostId: string | null
  /** The computer that took it, and when it was last heard of. */
  hostId: string | null
  hostSeenAt: string | null
  allowedToolIds: string[]
  toolCompilation: ToolCompilation | null
  pendingGuidance: MissionGuidance[]
  completion: MissionCompletionPayload | null
  more: Pick<
    LocalMission,
    'language' | 'orchestrationRole' | 'orchestrationRunId' | 'outputVariableDefinitions' | 'pipeline'
  >
}

export const missions = (cloud: Cloud) => cloud.table<MissionRow>('missions')

const ENDED: MissionStatus[] = ['completed', 'failed', 'cancelled', 'budget_exhausted']
export const hasEnded = ({ status }: MissionRow) => ENDED.includes(status)

/** Tells the workspace, and whoever has the project open. */
function tell(cloud: Cloud, { id, workspaceId, status, card, project }: MissionRow) {
  const rooms = [`workspace:${workspaceId}`, ...(project ? [`project:${project.id}`] : [])]
  const change = { missionRunId: id, status, cardId: card?.id ?? null }
  cloud.realtime.emit('scope', rooms, 'mission:updated', change)
  tellCockpit(cloud, workspaceId, 'run', id)
}

type NewMission = Pick<MissionRow, 'workspaceId' | 'agentUserId' | 'launcherUserId' | 'objective'> & Partial<MissionRow>

/** Queues a mission, or adds one in whatever state it is given, and tells the workspace. */
export function addMission(cloud: Cloud, mission: NewMission): MissionRow {
  const row = missions(cloud).add({
    kind: 'card',
    executionMode: 'cloud',
    status: 'queued',
    resolutionStatus: null,
    summaryText: null,
    project: null,
    card: null,
    progress: [],
    toolExecutions: [],
    delegatedFromMissionRunId: null,
    createdAt: now(),
    updatedAt: now(),
    runner: null,
    targetHostId: null,
    hostId: null,
    hostSeenAt: null,
    allowedToolIds: [],
    toolCompilation: null,
    pendingGuidance: [],
    completion: null,
    more: {},
    ...mission,
  })
  tell(cloud, row)
  return row
}

export function changeMission(cloud: Cloud, id: string, fields: Partial<MissionRow>): MissionRow {
  const row = missions(cloud).change(id, { ...fields, updatedAt: now() })
  tell(cloud, row)
  return row
}

/** Adds a step of progress without a word to the workspace: the page reads the detail while it shows a mission. */
export function reportProgress(mission: MissionRow, { event, data }: MissionEvent) {
  mission.updatedAt = now()
  mission.progress.push({ event, data, createdAt: mission.updatedAt })
}

/** Gives a run that goes on what a person says to it, and tells the computer that carries it out. */
export function guide(
  cloud: Cloud,
  mission: MissionRow,
  { name: authorName }: { name: string },
  content: string,
  comment?: { id: string; attachments: NonNullable<MissionGuidance['attachments']> },
) {
  const guidanceId = crypto.randomUUID()
  const data = { guidanceId, commentId: comment?.id, message: content, authorName }
  reportProgress(mission, { event: 'human_guidance', data })
  const attachments = comment?.attachments ?? []
  mission.pendingGuidance.push({ guidanceId, content, authorName, createdAt: now(), attachments })
  tell(cloud, mission)
}

/** As the page lists it; the detail has the progress too. */
function toMissionRun(row: MissionRow): MissionRun {
  const { id, agentUserId, status, resolutionStatus, objective, summaryText, card, project, createdAt, updatedAt } = row
  return {
    id,
    agentUserId,
    status,
    resolutionStatus,
    objective,
    summaryText,
    cardId: card?.id ?? null,
    projectId: project?.id ?? null,
    card: card && { id: card.id, title: card.title, projectId: project?.id ?? '' },
    project: project && { name: project.name },
    delegatedFromMissionRunId: row.delegatedFromMissionRunId,
    createdAt,
    updatedAt,
  }
}

/** Each with the missions that it handed on. */
export function toMissionRuns(cloud: Cloud, rows: readonly MissionRow[]): MissionRun[] {
  const handedOn = new Map<string, { id: string }[]>()
  for (const { id, delegatedFromMissionRunId: from } of missions(cloud).all())
    if (from) handedOn.set(from, [...(handedOn.get(from) ?? []), { id }])
  return rows.map((row) => ({ ...toMissionRun(row), delegatedChildren: handedOn.get(row.id) ?? [] }))
}

export const toMissionDetail = (cloud: Cloud, row: MissionRow): MissionRun => ({
  ...toMissionRuns(cloud, [row])[0]!,
  progress: row.progress,
  toolExecutions: row.toolExecutions,
})

/** Names the tools that a mission may use, so that a computer can prove which policy it holds its runner to. */
export const policyHashOf = ({ allowedToolIds }: MissionRow) =>
  createHash('sha256').update(JSON.stringify(allowedToolIds.toSorted())).digest('hex')

/** As the computer that carries it out gets it. */
export function toLocalMission(row: MissionRow): LocalMission {
  const { id, kind, status, workspaceId, agentUserId, launcherUserId, objective, project, card } = row
  return {
    id,
    kind,
    status,
    workspaceId,
    agentUserId,
    launcherUserId,
    objective,
    project: project ?? { name: '' },
    ...(project ? { projectId: project.id } : {}),
    card,
    cardId: card?.id ?? null,
    createdAt: row.createdAt,
    updatedAt: row.updatedAt,
    pendingGuidance: row.pendingGuidance,
    agent: { localRunner: row.runner },
    toolPolicy: { state: 'ready', hash: policyHashOf(row), allowedToolIds: row.allowedToolIds },
    toolCompilation: row.toolCompilation,
    ...row.more,
  }
}
