/*
 * Gives each notification severity an icon, a hex colour and a named hue from one table, with a
 * lookup that takes a missing severity for `info`.
 */
import { CircleCheck, Info, OctagonAlert, Siren, TriangleAlert, type LucideIcon } from 'lucide-react'
import type { NotificationStep } from '../../../api/pipeline-steps.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'

export type Severity = NonNullable<NotificationStep['severity']>

interface SeverityStyle {
  icon: LucideIcon
  color: `#${string}`
  hue: HueOrColour
}

/**
 * The record type demands an entry for every severity. `danger` and `critical` share the hue
 * `rose`, so only icon and hex colour tell them apart.
 */
export const NOTIFICATION_SEVERITIES: Record<Severity, SeverityStyle> = {
  success: { icon: CircleCheck, color: '#22c55e', hue: 'emerald' },
  info: { icon: Info, color: '#38bdf8', hue: 'sky' },
  warning: { icon: TriangleAlert, color: '#f59e0b', hue: 'amber' },
  danger: { icon: OctagonAlert, color: '#fb7185', hue: 'rose' },
  critical: { icon: Siren, color: '#ef4444', hue: 'rose' },
}

/** Nothing for a severity that only a newer cloud knows. */
export const notificationSeverityStyle = (severity: string = 'info') =>
  (NOTIFICATION_SEVERITIES as Partial<Record<string, SeverityStyle>>)[severity]
