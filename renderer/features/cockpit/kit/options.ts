import type { WidgetConfig } from '../../../api/cockpit-views.ts'
import type { PilotageAgent } from '../../../api/pilotage-records.ts'
import { text } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'

/** A stored choice, or the standard one where it is unknown or from another version. */
export function readConfigOption<Option extends string>(
  config: WidgetConfig | undefined,
  key: string,
  allowed: readonly Option[],
  fallback: NoInfer<Option>,
): Option {
  const value = config?.[key]
  return allowed.find((option) => option === value) ?? fallback
}

const MOST_ROWS = 30

/** How many rows a list shows at most. */
export function readWidgetLimit<Fallback>(config: WidgetConfig | undefined, fallback: Fallback): number | Fallback {
  const { limit } = config ?? {}
  return typeof limit === 'number' && Number.isFinite(limit)
    ? Math.min(MOST_ROWS, Math.max(1, Math.round(limit)))
    : fallback
}

/** "5 min", "3 h" or "12 d", or nothing for a time that can't be read. */
export function formatAgeShort(time: string | null | undefined, now: number): string | null {
  const at = Date.parse(time ?? '')
  if (Number.isNaN(at)) return null
  const minutes = Math.max(0, Math.floor((now - at) / 60_000))
  const hours = Math.floor(minutes / 60)
  if (hours < 1) return text('cockpit.age.minutes', { count: minutes })
  return hours < 24
    ? text('cockpit.age.hours', { count: hours })
    : text('cockpit.age.days', { count: Math.floor(hours / 24) })
}

/** "6.5 d" */
export const formatDays = (days: number) =>
  text('cockpit.age.days', { count: formatNumber(days, { maximumFractionDigits: 1 }) })

/** The part of an agent's proposals that people accepted, from 0 to 1. */
export function agentApprovalRate({
  stats: { approvedProposals, rejectedProposals },
}: Pick<PilotageAgent, 'stats'>): number {
  const decided = approvedProposals + rejectedProposals
  return decided > 0 ? approvedProposals / decided : 1
}

/** "840", "12K" or "2.5M", as the reader's language shortens them. */
export const formatTokenCount = (count: number) =>
  Number.isFinite(count) && count > 0
    ? formatNumber(count, { notation: 'compact', maximumFractionDigits: count >= 1_000_000 ? 1 : 0 })
    : formatNumber(0)
