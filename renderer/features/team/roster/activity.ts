import type { Translate } from '../../../core/i18n.ts'

/** When an agent last did something, in one unit; what lies ahead of a slow clock is now. */
export function formatLastActivity(time: string | null, now: number, t: Translate): string {
  if (!time) return t('team.agents.never')
  const minutes = Math.floor((now - Date.parse(time)) / 60_000)
  const hours = Math.floor(minutes / 60)
  if (minutes < 1) return t('team.agents.justNow')
  if (hours < 1) return t('team.agents.minutesAgo', { count: minutes })
  if (hours < 24) return t('team.agents.hoursAgo', { count: hours })
  return t('team.agents.daysAgo', { count: Math.floor(hours / 24) })
}
