import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'

const LOOKS = { active: 'success', paused: 'warning', disabled: 'default' } as const

const isKnown = (status: string): status is keyof typeof LOOKS => Object.hasOwn(LOOKS, status)

/** A cloud that is newer than the program may know further ones: they show as they are called. */
export function AgentStatusBadge({ status }: { status: string }) {
  const t = useText()
  if (!isKnown(status)) return <Badge>{status}</Badge>
  return <Badge variant={LOOKS[status]}>{t(`agent.status.${status}`)}</Badge>
}
