import type { AdminAlert } from '../../../api/admin-records.ts'
import type { TextKey } from '../../../core/texts.ts'

export const ADMIN_ALERT_TYPE_LABELS: Record<string, TextKey> = {
  unverified_email: 'admin.alerts.typeUnverifiedEmail',
  plugin_config_needs_reconnect: 'admin.alerts.typePluginConfigNeedsReconnect',
}

export const isCritical = ({ severity }: Pick<AdminAlert, 'severity'>) => severity === 'critical'

/** What cannot wait stands first; within each kind the cloud's order stays. */
export const inOrder = (alerts: readonly AdminAlert[]) =>
  alerts.toSorted((one, other) => Number(isCritical(other)) - Number(isCritical(one)))

/** What a record of an alert leads to. */
export function targetOf(type: string, { id, target }: Pick<AdminAlert['items'][number], 'id' | 'target'>) {
  if (target) return target
  return { type: type === 'unverified_email' ? ('user' as const) : ('organization' as const), id }
}
