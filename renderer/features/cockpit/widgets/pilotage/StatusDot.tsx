import type { CockpitMissionStatus } from '../../../../api/pilotage-records.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { MISSION_STATUS_HUES } from '../../logic/mission-risk.ts'

/** How a mission stands, as a colour beside the word. */
export const StatusDot = ({ status }: { status: CockpitMissionStatus }) => (
  <i aria-hidden style={hueStyle(MISSION_STATUS_HUES[status])} className="size-1.5 shrink-0 rounded-full bg-(--hue)" />
)
