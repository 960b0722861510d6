import type { TextKey } from '../../../core/texts.ts'
import type { BadgeVariant } from '../../../ui/Badge.tsx'
import { currentLocale } from '../../../ui/format/date-format.ts'

const LOOKS: Record<string, [TextKey, BadgeVariant]> = {
  completed: ['team.history.completed', 'success'],
  running: ['team.history.running', 'accent'],
  failed: ['team.history.failed', 'error'],
  budget_exhausted: ['team.history.budget_exhausted', 'warning'],
  awaiting_approval: ['team.history.awaiting_approval', 'ai'],
  queued: ['team.history.queued', 'accent'],
  cancelled: ['team.history.cancelled', 'default'],
}
export const lookOfEntry = (status: string) => LOOKS[status]

/** In seconds; a dash where nothing was measured. */
export const formatDuration = (ms: number) =>
  ms > 0
    ? `${(ms / 1000).toLocaleString(currentLocale(), { minimumFractionDigits: 1, maximumFractionDigits: 1 })}${currentLocale() === 'fr-FR' ? '\u00a0s' : 's'}`
    : '-'
