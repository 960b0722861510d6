import type { LocalMission } from '../../../shared/missions.ts'
import { type CallsTo, type ExecutionCloud, messageOf, type WorkspaceCalls } from './calls.ts'
import type { LiveRun, LiveRuns } from './live-run.ts'
import { GUIDANCE_CHECKPOINT, LIVE_GUIDANCE_CHECKPOINT_REASON } from './mission-run.ts'

interface GuidanceServices {
  cloud: Pick<ExecutionCloud, 'getAuthContext'>
  runs: LiveRuns
  callsTo: CallsTo
  /** Takes the list for the page. */
  onMissions: (missions: LocalMission[]) => void
  reportError: (message: string) => void
}

/** Looks whether people have cancelled or guided a mission that runs here; at most one is checkpointed at a time. */
export async function performRunningMissionGuidanceCheck(services: GuidanceServices, signal: AbortSignal) {
  const { cloud, runs, callsTo, onMissions, reportError } = services
  if (runs.isIdle || signal.aborted) return
  try {
    const { selectedWorkspace, userId } = await cloud.getAuthContext()
    if (signal.aborted) return
    const missions = selectedWorkspace ? await callsTo(selectedWorkspace, userId).missions() : []
    if (signal.aborted) return
    onMissions(missions)
    const listed = new Map(missions.map((mission) => [mission.id, mission]))
    await stopCancelled(runs, listed, signal)
    for (const [id, mission] of listed) {
      const run = runs.get(id)
      const isAtWork = run?.phase === 'running' && !run.stopped && mission.status === 'running'
      if (isAtWork && run.hearGuidance(mission)) return await checkpoint(run, run.calls!, reportError)
    }
  } catch (error) {
    reportError(messageOf(error, 'Could not check running missions for new guidance.'))
  }
}

/** The list is bounded and leaves ended missions out, so only the status of a missing one says that it is cancelled. */
async function stopCancelled(runs: LiveRuns, listed: Map<string, unknown>, signal: AbortSignal) {
  for (const run of runs.all()) {
    if (!run.calls || run.stopped === 'cancel' || listed.has(run.missionRunId)) continue
    const { status } = await run.calls.status(run.missionRunId)
    if (signal.aborted) return
    if (status === 'cancelled') run.stop('cancel', 'Mission cancelled in Cloud.')
  }
}

/** Stops the runner, not the mission: its owner starts it again with a prompt that holds the guidance. */
async function checkpoint(run: LiveRun, calls: WorkspaceCalls, reportError: (message: string) => void) {
  run.announceCheckpoint()
  await calls
    .postEvent(run.missionRunId, GUIDANCE_CHECKPOINT)
    .catch((error: unknown) => reportError(messageOf(error, 'Could not report the local guidance checkpoint.')))
  // The runner may have come to its end meanwhile, or somebody may have stopped it.
  if (run.phase === 'running' && run.stopped === 'guidance') run.stop('guidance', LIVE_GUIDANCE_CHECKPOINT_REASON)
}
