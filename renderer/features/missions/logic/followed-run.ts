import type { MissionEvent, MissionRun } from '../../../api/missions.ts'
import { nextMissionStatusForProgressEvent } from './run-status.ts'

/** What the page says of a run whose own events don't tell of its end. */
const isMadeUp = ({ data }: MissionEvent) => (data as MissionEvent['data'] | null)?.['mode'] === 'desktop_polling'

/** A run with the events that it has told from a position on. Those that it has already count once. */
export function takeEvents(run: MissionRun, from: number, events: readonly MissionEvent[]): MissionRun {
  const known = run.progress ?? []
  const fresh = events.slice(Math.max(0, known.length - from))
  if (!fresh.length || from > known.length) return run
  const status = fresh.reduce((now, { event, data }) => nextMissionStatusForProgressEvent(now, event, data), run.status)
  return { ...run, status, progress: [...known, ...fresh.filter((event) => !isMadeUp(event))] }
}
