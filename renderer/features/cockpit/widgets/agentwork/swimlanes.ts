import type { AgentSwimlanesReport, SwimlaneRun } from '../../../../api/cockpit-data.ts'
import { text } from '../../../../core/i18n.ts'
import type { Hue } from '../../../../ui/format/hues.ts'

const RESOLUTIONS: Record<string, Hue> = {
  partial: 'amber',
  needs_input: 'amber',
  blocked: 'rose',
  impossible: 'rose',
}
const STATUSES: Record<string, Hue> = { failed: 'rose', running: 'cyan' }

export const runBarColor = ({ status, resolution = '' }: Pick<SwimlaneRun, 'status' | 'resolution'>): Hue =>
  status === 'completed' ? (RESOLUTIONS[resolution] ?? 'emerald') : (STATUSES[status] ?? 'slate')

export interface RunBar {
  key: string
  run: SwimlaneRun
  /** In percent of the time shown. */
  left: number
  width: number
  durationMs: number
}

const LEAST_WIDTH = 1.5

/**
 * A run that has just begun lies wholly inside the frame too. Shorter runs come last: they lie on top of those that
 * went on at the same time.
 */
export function runBars({ windowStart, windowEnd }: AgentSwimlanesReport, runs: readonly SwimlaneRun[]): RunBar[] {
  const [from, until] = [Date.parse(windowStart), Date.parse(windowEnd)]
  const span = Math.max(1, until - from)
  return runs
    .flatMap((run, at): RunBar[] => {
      const start = Date.parse(run.start)
      const end = run.end === null ? until : Date.parse(run.end)
      if (Number.isNaN(start) || Number.isNaN(end)) return []
      const begin = Math.min(100, Math.max(0, ((start - from) / span) * 100))
      const width = Math.min(100, Math.max(LEAST_WIDTH, ((end - from) / span) * 100 - begin))
      const left = Math.min(begin, 100 - width)
      return [{ key: `${run.id}-${at}`, run, left, width, durationMs: Math.max(0, end - start) }]
    })
    .toSorted((one, other) => other.durationMs - one.durationMs)
}

/** "20 min", "2 h" or "1 h 30 min". */
export function formatRunDuration(durationMs: number): string {
  const minutes = Math.round(durationMs / 60_000)
  if (minutes < 60) return text('cockpit.age.minutes', { count: Math.max(1, minutes) })
  const hours = text('cockpit.age.hours', { count: Math.floor(minutes / 60) })
  return minutes % 60 ? `${hours} ${text('cockpit.age.minutes', { count: minutes % 60 })}` : hours
}
