import type { LocalMission } from '../../../shared/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import { type ExecutionCloud, messageOf, type WorkspaceCalls } from './calls.ts'
import type { LiveRun, LiveRuns } from './live-run.ts'
import { LIVE_GUIDANCE_CHECKPOINT_REASON } from './mission-run.ts'

interface GuidanceServices {
  cloud: Pick<ExecutionCloud, 'getAuthContext'>
  runs: LiveRuns
  callsTo: (workspace: DesktopWorkspace) => WorkspaceCalls
  /** Takes the list for the page. */
  onMissions: (missions: LocalMission[]) => void
  reportError: (message: string) => void
}

/** Guidance that came after the runner read its prompt. */
const hasNewGuidance = (run: LiveRun, { pendingGuidance = [] }: LocalMission) => {
  const known = new Set(run.claimed?.pendingGuidance?.map(({ guidanceId }) => guidanceId))
  return pendingGuidance.some(({ guidanceId }) => !known.has(guidanceId))
}

/** Looks whether people have cancelled or guided a mission that runs here; at most one is checkpointed at a time. */
export async function checkRunningMissions(services: GuidanceServices, signal: AbortSignal) {
  const { cloud, runs, callsTo, onMissions, reportError } = services
  if (runs.isIdle || signal.aborted) return
  try {
    const { selectedWorkspace } = await cloud.getAuthContext()
    if (signal.aborted) return
    const missions = selectedWorkspace ? await callsTo(selectedWorkspace).missions() : []
    if (signal.aborted) return
    onMissions(missions)
    const listed = new Map(missions.map((mission) => [mission.id, mission]))
    await stopCancelled(services, listed, signal)
    for (const [id, mission] of listed) {
      const run = runs.get(id)
      const isAtWork = run?.phase === 'running' && !run.stopped && mission.status === 'running'
      if (!isAtWork || !hasNewGuidance(run, mission)) continue
      return await checkpoint(run, callsTo(run.workspace!), reportError)
    }
  } catch (error) {
    reportError(messageOf(error, 'Could not check running missions for new guidance.'))
  }
}

/** The list is bounded and leaves ended missions out, so only the status of a missing one says that it is cancelled. */
async function stopCancelled({ runs, callsTo }: GuidanceServices, listed: Map<string, unknown>, signal: AbortSignal) {
  for (const run of runs.all()) {
    if (!run.workspace || run.stopped === 'cancel' || listed.has(run.missionRunId)) continue
    const { status } = await callsTo(run.workspace).status(run.missionRunId)
    if (signal.aborted) return
    if (status === 'cancelled') run.stop('cancel', 'Mission cancelled in Cloud.')
  }
}

/** Stops the runner, not the mission: its owner starts it again with a prompt that holds the guidance. */
async function checkpoint(run: LiveRun, calls: WorkspaceCalls, reportError: (message: string) => void) {
  run.announceCheckpoint()
  const event = { event: 'local_guidance_checkpoint', data: { reason: LIVE_GUIDANCE_CHECKPOINT_REASON } }
  await calls
    .postEvent(run.missionRunId, event)
    .catch((error: unknown) => reportError(messageOf(error, 'Could not report the local guidance checkpoint.')))
  // The runner may have come to its end meanwhile, or somebody may have stopped it.
  if (run.phase === 'running' && run.stopped === 'guidance') run.stop('guidance', LIVE_GUIDANCE_CHECKPOINT_REASON)
}
