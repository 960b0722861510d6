import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { ApiImage } from '../../../../ui/ApiImage.tsx'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'

const STATUSES = {
  active: ['bg-success', 'cockpit.agents.statusReady'],
  paused: ['bg-warning', 'cockpit.agents.statusPaused'],
  disabled: ['bg-error', 'cockpit.agents.statusDisabled'],
} as const

/** The picture of an agent, and whether it works at all. */
export function AgentFace({ agent: { name, avatar, status } }: { agent: PilotageAgent }) {
  const t = useText()
  const [colour, word] = STATUSES[status] ?? STATUSES.disabled
  return (
    <span className="relative flex shrink-0">
      {avatar ? (
        <ApiImage src={avatar} alt="" className="size-6 rounded-full object-cover" />
      ) : (
        <UserAvatar name={name} isAgent />
      )}
      <i
        role="img"
        aria-label={t(word)}
        className={`absolute -right-0.5 -bottom-0.5 size-2 rounded-full ring-2 ring-surface ${colour}`}
      />
    </span>
  )
}
