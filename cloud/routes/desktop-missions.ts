/*
 * Serves missions that run on a desktop computer: it lists those open to it, claims one, resumes
 * it, reports events and ends it as completed or failed. The mission's hostId ties it to the
 * computer that claimed it, and hostSeenAt records when that computer last called. The compilation
 * stored by the claim is the measure for a later resume. After the claim, calls go through
 * ownMission, which may set a lost mission running again before the route looks at its status.
 */
import type { MissionCompletionPayload } from '../../shared/missions.ts'
import type { ToolCompilation } from '../../shared/runners.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import type { Cloud } from '../server/cloud.ts'
import { expireWork, hostOf, isLost, runnerHosts } from '../agents/desktop-hosts.ts'
import {
  changeMission,
  hasEnded,
  missions,
  policyHashOf,
  reportProgress,
  toLocalMission,
  type MissionRow,
} from '../agents/missions.ts'
import { offerRoom } from '../server/rooms.ts'
import { fieldsOf, now } from '../server/input.ts'
import { completeLocalMission, failLocalMission, handOver } from '../work/local-results.ts'

const LISTED = 50
const COMPLETION = {
  summary: 'text',
  filesChanged: 'texts',
  diffSummary: 'text',
  verification: 'record',
  remainingWork: 'texts',
  resolutionStatus: ['done', 'partial', 'blocked', 'needs_input', 'impossible'],
  objectiveMet: 'flag',
  completedSubtaskIds: 'texts',
  completedChecklistItemIds: 'texts',
  outputVariables: 'record',
  usage: 'record?',
} as const
/**
 * Defaults under a completion report, whose own fields overwrite them. They are the cautious
 * values: without word from the computer the objective is not met and the verification was not
 * run.
 */
const NOTHING_DONE = {
  filesChanged: [],
  diffSummary: '',
  verification: { status: 'not_run', summary: '' } as const,
  remainingWork: [],
  objectiveMet: false,
  completedSubtaskIds: [],
  completedChecklistItemIds: [],
  outputVariables: {},
}

function missionOf({ cloud, workspace, params }: WorkspaceCall): MissionRow {
  const mission = missions(cloud).get(params['missionRunId'] ?? '')
  // A mission with another execution mode gets the same 404 as a missing one, so these routes
  // cannot touch it.
  if (mission?.workspaceId !== workspace.id || mission.executionMode !== 'local_desktop')
    throw new Refusal(404, 'MISSION_NOT_FOUND', 'There is no such mission.')
  return mission
}

/**
 * Once hostId is set, targetHostId no longer matters. With hostId null and target B, the mission
 * is open to B but not to A; with both null it is open to every computer; with hostId A only A
 * gets through.
 */
const isOpenTo = ({ targetHostId, hostId }: MissionRow, host: string) =>
  hostId === host || (hostId === null && (targetHostId === null || targetHostId === host))

/** Whether its computer still works on it. An interrupted run that is never taken up again ends as a lost one does. */
const isAtWork = ({ hostId, progress }: MissionRow, host: string) =>
  hostId === host &&
  progress.findLast(({ event }) => event.startsWith('local_runner_'))?.event !== 'local_runner_interrupted'

/** Somebody has an agent at the card again. */
const isBegunAnew = (cloud: Cloud, { id, card, kind, createdAt }: MissionRow) =>
  card !== null &&
  missions(cloud).find(
    (other) => other.id !== id && other.card?.id === card?.id && other.kind === kind && other.createdAt > createdAt,
  )

/** Only the computer that took a mission may speak for it. */
function ownMission(call: WorkspaceCall): MissionRow {
  const mission = missionOf(call)
  if (!isOpenTo(mission, hostOf(call)))
    throw new Refusal(403, 'MISSION_OWNED_ELSEWHERE', 'Another computer runs this mission.')
  // Reached only after the ownership test, so a refused computer leaves hostSeenAt as it was. A
  // call about a mission that has ended sets it too.
  mission.hostSeenAt = now()
  // It was only away, as a closed notebook is: what it has done counts, unless the work was given out again meanwhile.
  return isLost(mission) && !isBegunAnew(call.cloud, mission)
    ? changeMission(call.cloud, mission.id, { status: 'running', summaryText: null })
    : mission
}

function compilationOf({ body }: WorkspaceCall, mission: MissionRow): ToolCompilation {
  const compilation = body['compilation'] as ToolCompilation | undefined
  // A body without a compilation has no policyHash and is refused by the same comparison.
  if (compilation?.policyHash !== policyHashOf(mission))
    throw new Refusal(400, 'MISSION_TOOL_POLICY_CHANGED', 'The compilation does not match the mission tool policy.')
  return compilation
}

/** The moment of compiling is for people; everything else must stay what the claim was granted for. */
const authority = (compilation: ToolCompilation | null) => JSON.stringify({ ...compilation, compiledAt: '' })

function completionOf(body: Record<string, unknown>): MissionCompletionPayload {
  const checked = fieldsOf<MissionCompletionPayload>(body, COMPLETION)
  const { summary, resolutionStatus } = checked
  // Only a missing summary is refused; an empty one passes this test.
  if (summary === undefined || !resolutionStatus)
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'summary and resolutionStatus are required.')
  // The two required fields are repeated after the spread because the check above narrowed these
  // constants, not the properties of checked.
  return { ...NOTHING_DONE, ...checked, summary, resolutionStatus }
}

const routes: Routes = (api, cloud) => {
  offerRoom(cloud, 'scope', { name: 'workspace', permission: 'workspace.read' })

  api.workspace.get('/agent-runtime/local/missions', 'ai.use', (call) => {
    const host = hostOf(call)
    const here = missions(call.cloud).filter(
      (row) => row.workspaceId === call.workspace.id && row.executionMode === 'local_desktop',
    )
    // An agent whose last local_runner_ event is local_runner_interrupted gets no new hostSeenAt
    // from mere polling; a mission without any such event counts as at work.
    for (const row of here) if (isAtWork(row, host)) row.hostSeenAt = now()
    // Whoever asks for work is on, however long ago it has said what it can do.
    for (const row of runnerHosts(call.cloud).of('workspaceId', call.workspace.id))
      if (row.desktopHostId === host) row.lastSeenAt = now()
    // Follows both stamps, so that expireWork already sees the times of this very call.
    expireWork(call.cloud)
    // Running missions are listed as well, but one that has a hostId shows up only for that
    // computer. The limit is applied after the filter, so missions closed to this computer use up
    // none of the 50 places.
    return here
      .filter((row) => (row.status === 'queued' || row.status === 'running') && isOpenTo(row, host))
      .slice(0, LISTED)
      .map(toLocalMission)
  })

  api.workspace.post('/agent-runtime/local/missions/:missionRunId/claim', 'ai.use', (call) => {
    // Uses missionOf rather than ownMission: a mission held by another computer is then answered
    // with a 409 below instead of a 403, and a claim does not bring a lost mission back.
    const mission = missionOf(call)
    const host = hostOf(call)
    // One that ended meanwhile is answered as it ended: there is nothing left to run.
    if (hasEnded(mission)) return toLocalMission(mission)
    if (!isOpenTo(mission, host)) throw new Refusal(409, 'MISSION_ALREADY_CLAIMED', 'The mission is already claimed.')
    // Has to match the mission's policy before anything is stored. A second claim by the same
    // computer then passes only if its compilation equals the stored one apart from compiledAt.
    const toolCompilation = compilationOf(call, mission)
    // The answer to the first claim may have been lost on the way.
    if (mission.hostId === host && authority(mission.toolCompilation) !== authority(toolCompilation))
      throw new Refusal(409, 'MISSION_ALREADY_CLAIMED', 'The mission is already claimed.')
    const hostSeenAt = now()
    // Comes after every check, so a refused claim hands nothing over.
    handOver(mission)
    return toLocalMission(
      changeMission(call.cloud, mission.id, { status: 'running', hostId: host, hostSeenAt, toolCompilation }),
    )
  })

  api.workspace.post('/agent-runtime/local/missions/:missionRunId/resume', 'ai.use', (call) => {
    // May have put a lost mission back to running just now, which the status test below depends
    // on.
    const mission = ownMission(call)
    if (hasEnded(mission)) return toLocalMission(mission)
    // The comparison is made on JSON text, so equal fields sent in another order count as a
    // difference.
    if (mission.status !== 'running' || authority(compilationOf(call, mission)) !== authority(mission.toolCompilation))
      throw new Refusal(409, 'MISSION_NOT_RESUMABLE', 'The mission cannot be resumed with this runner.')
    handOver(mission)
    return toLocalMission(mission)
  })

  api.workspace.post('/agent-runtime/local/missions/:missionRunId/events', 'ai.use', (call) => {
    const mission = ownMission(call)
    if (mission.status !== 'running') throw new Refusal(409, 'MISSION_NOT_RUNNING', 'The mission is not running.')
    const { event, data } = call.body
    if (typeof event !== 'string') throw new Refusal(400, 'INVALID_REQUEST_BODY', 'event is required.')
    // An event without data is recorded with an empty object.
    reportProgress(mission, { event, data: (data ?? {}) as Record<string, unknown> })
  })

  api.workspace.post('/agent-runtime/local/missions/:missionRunId/complete', 'ai.use', (call) => {
    const mission = ownMission(call)
    // Cancelled meanwhile, or a repeat of what was taken before.
    if (mission.status === 'cancelled' || mission.status === 'completed') return { status: mission.status }
    // A failed mission ends up here and gets a 409, while a cancelled one was answered above with
    // its status.
    if (mission.status !== 'running') throw new Refusal(409, 'MISSION_NOT_RUNNING', 'The mission is not running.')
    // The body is read only once the mission is known to be running, so a repeated report is not
    // refused for its contents.
    const completion = completionOf(call.body)
    return { status: completeLocalMission(cloud, mission, completion).status }
  })

  api.workspace.post('/agent-runtime/local/missions/:missionRunId/fail', 'ai.use', (call) => {
    const mission = ownMission(call)
    // Required before the status is looked at, so a late report on an ended mission needs a reason
    // too.
    const reason = requiredText(call.body, 'reason')
    if (mission.status === 'completed') throw new Refusal(409, 'MISSION_NOT_RUNNING', 'The mission is completed.')
    // An end other than completed stands: neither status nor summary is rewritten here. The stop
    // of the runner is added to the progress only for a literal true, not for the text "true".
    if (hasEnded(mission)) {
      if (call.body['runnerStopped'] === true)
        reportProgress(mission, { event: 'local_runner_stopped', data: { reason } })
      return { status: mission.status }
    }
    return { status: failLocalMission(cloud, mission, reason).status }
  })
}
export default routes
