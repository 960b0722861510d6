/*
 * Turns a status word into a coloured pill. `AdminStatusBadge` looks the word up in `STATUSES` for
 * its hue and text key, then leaves the drawing to `HueBadge`, which knows nothing of statuses and
 * can be used for any hue and content.
 */
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'

/**
 * The keys are matched exactly, including case. A new status needs its line here to get a colour
 * and a translated text.
 */
const STATUSES: Record<string, [Hue, TextKey]> = {
  active: ['emerald', 'admin.status.active'],
  healthy: ['emerald', 'admin.status.healthy'],
  completed: ['emerald', 'admin.status.completed'],
  inactive: ['amber', 'admin.status.inactive'],
  at_risk: ['amber', 'admin.status.atRisk'],
  dormant: ['rose', 'admin.status.dormant'],
  failed: ['rose', 'admin.status.failed'],
  disabled: ['slate', 'admin.status.disabled'],
  running: ['blue', 'admin.status.running'],
  delete_user: ['rose', 'admin.status.deleteUser'],
  reset_two_factor: ['amber', 'admin.status.resetTwoFactor'],
  support_access_start: ['cyan', 'admin.status.supportAccessStart'],
  support_access_end: ['slate', 'admin.status.supportAccessEnd'],
  agent_tool_proposal_created: ['amber', 'admin.status.agentToolProposalCreated'],
  agent_tool_proposal_approved: ['emerald', 'admin.status.agentToolProposalApproved'],
  agent_tool_proposal_rejected: ['rose', 'admin.status.agentToolProposalRejected'],
  agent_tool_proposal_executed: ['blue', 'admin.status.agentToolProposalExecuted'],
}

interface HueBadgeProps {
  hue: Hue
  size?: 'sm' | 'md'
  /**
   * Changes the layout too: the pill becomes a flex row, and the text gets a span of its own to be
   * cut off in, since an ellipsis does not work on the flex box itself.
   */
  icon?: ReactNode
  children: ReactNode
}

/** A small pill in one of the twelve hues. */
export const HueBadge = ({ hue, size = 'sm', icon, children }: HueBadgeProps) => (
  <span
    style={hueStyle(hue)}
    className={`max-w-full rounded-sm border border-(--hue)/30 bg-(--hue)/15 px-2 py-0.5 leading-4 font-medium text-(--hue) ${icon ? 'inline-flex items-center gap-1 [&>svg]:size-3 [&>svg]:shrink-0' : 'inline-block truncate align-middle'} ${size === 'sm' ? 'text-2xs' : 'text-xs'}`}
  >
    {icon}
    {icon ? <span className="truncate">{children}</span> : children}
  </span>
)

/** How something stands, or what was done to it. A word that a newer cloud has shows as it is. */
export function AdminStatusBadge({ status, size = 'sm' }: { status: string; size?: 'sm' | 'md' }) {
  const t = useText()
  // `Object.hasOwn` keeps inherited names such as `constructor` from being taken for an entry.
  // `at_risk` gives amber and its translated text; a word that is not listed, say `paused`, gives
  // slate and null, and so shows as `paused`.
  const [hue, label] = Object.hasOwn(STATUSES, status) ? STATUSES[status]! : (['slate', null] as const)
  return (
    <HueBadge hue={hue} size={size}>
      {label ? t(label) : status}
    </HueBadge>
  )
}
