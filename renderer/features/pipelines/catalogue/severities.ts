import { CircleCheck, Info, OctagonAlert, Siren, TriangleAlert, type LucideIcon } from 'lucide-react'
import type { NotificationStep } from '../../../api/pipeline-steps.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'

export type Severity = NonNullable<NotificationStep['severity']>

interface SeverityStyle {
  icon: LucideIcon
  color: `#${string}`
  hue: HueOrColour
  glow: string
}

export const NOTIFICATION_SEVERITIES: Record<Severity, SeverityStyle> = {
  success: { icon: CircleCheck, color: '#22c55e', hue: 'emerald', glow: 'rgba(34, 197, 94, 0.18)' },
  info: { icon: Info, color: '#38bdf8', hue: 'sky', glow: 'rgba(56, 189, 248, 0.18)' },
  warning: { icon: TriangleAlert, color: '#f59e0b', hue: 'amber', glow: 'rgba(245, 158, 11, 0.18)' },
  danger: { icon: OctagonAlert, color: '#fb7185', hue: 'rose', glow: 'rgba(251, 113, 133, 0.2)' },
  critical: { icon: Siren, color: '#ef4444', hue: 'rose', glow: 'rgba(239, 68, 68, 0.24)' },
}

/** Nothing for a severity that only a newer cloud knows. */
export const notificationSeverityStyle = (severity: string = 'info') =>
  (NOTIFICATION_SEVERITIES as Partial<Record<string, SeverityStyle>>)[severity]
