/*
 * Works out how a run stands and finds the words for it. Events move the status on one at a time,
 * a resolution other than done then takes the place of completed for display, and the result picks
 * the text of the badge. Apart from that, known complaints of a runner are matched by their
 * wording and translated.
 */
import type { MissionResolution, MissionStatus } from '../../../api/missions.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

export type MissionDisplayStatus = MissionStatus | MissionResolution

/**
 * A run that awaits approval is not live, and neither is a missing status.
 */
export const isLiveMission = (status: MissionStatus | null | undefined) => status === 'queued' || status === 'running'

/** A run that ended in some other way than well says how. */
export const getMissionDisplayStatus = (
  status: MissionStatus,
  resolution: MissionResolution | null | undefined,
): MissionDisplayStatus => (status === 'completed' && resolution && resolution !== 'done' ? resolution : status)

/**
 * A status without an entry, such as failed, gets the text for failed in missionRunStatusBadge.
 */
const LABELS: Partial<Record<MissionDisplayStatus, TextKey>> = {
  queued: 'aiActivity.status.queued',
  running: 'aiActivity.status.running',
  completed: 'aiActivity.status.completed',
  partial: 'cockpit.resolution.partial',
  needs_input: 'cockpit.resolution.needs_input',
  blocked: 'cockpit.resolution.blocked',
  impossible: 'cockpit.resolution.impossible',
  cancelled: 'aiActivity.status.cancelled',
  awaiting_approval: 'aiActivity.status.needsApproval',
}
export const missionRunStatusBadge = (status: MissionDisplayStatus) =>
  text(LABELS[status] ?? 'aiActivity.status.failed')

/** How a run stands after one of its events. */
export function nextMissionStatusForProgressEvent(
  status: MissionStatus,
  event: string,
  data: Record<string, unknown> | null | undefined,
): MissionStatus {
  // The end may name another status, such as awaiting_approval, which then replaces completed.
  if (event === 'complete')
    return typeof data?.['status'] === 'string' ? (data['status'] as MissionStatus) : 'completed'
  if (event === 'error') return 'failed'
  if (event === 'cancelled') return 'cancelled'
  // Any other event shows that a queued run has begun. A status past that stays, so a late note
  // doesn't make a completed run live again.
  return status === 'queued' ? 'running' : status
}

/**
 * The first match wins: a text with both defaultprompt phrases gets extraPrompts. The phrases must
 * be in lower case, since the text is lowered before it is tested.
 */
const DIAGNOSTICS: [TextKey, (said: string) => boolean][] = [
  [
    'agents.timeline.diagnostics.shellSnapshot',
    (said) => said.includes('shell snapshot') && said.includes('powershell'),
  ],
  [
    'agents.timeline.diagnostics.featuredPlugins',
    (said) => said.includes('featured plugin') && (said.includes('403') || said.includes('forbidden')),
  ],
  [
    'agents.timeline.diagnostics.pluginCacheLocked',
    (said) => said.includes('access refus') || said.includes('access is denied'),
  ],
  [
    'agents.timeline.diagnostics.extraPrompts',
    (said) => said.includes('defaultprompt') && said.includes('maximum of 3 prompts'),
  ],
  [
    'agents.timeline.diagnostics.oversizedPrompt',
    (said) => said.includes('defaultprompt') && said.includes('128 characters'),
  ],
  ['agents.timeline.diagnostics.iconMetadata', (said) => said.includes('icon path must not contain')],
]

/** What a known complaint of a runner means, in plain words. */
export function translateRunnerDiagnostic(said: string): string | null {
  const lower = said.toLowerCase()
  const known = DIAGNOSTICS.find(([, isMeant]) => isMeant(lower))
  return known ? text(known[0]) : null
}
