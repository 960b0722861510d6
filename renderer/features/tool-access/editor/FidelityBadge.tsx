/*
 * Shows a fidelity as a coloured badge with a tooltip, and looks up both texts by the fidelity
 * itself.
 */
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { ToolFidelity } from '../../../../shared/runners.ts'

/**
 * A new fidelity needs a look here and also two texts under its name.
 */
const LOOKS = { exact: 'success', partial: 'warning', unsupported: 'error' } as const

/** How far a runner can be held to what was decided. */
export function FidelityBadge({ fidelity }: { fidelity: ToolFidelity }) {
  const t = useText()
  return (
    <Tooltip text={t(`agent.toolAccess.fidelityHint.${fidelity}`)}>
      <Badge variant={LOOKS[fidelity]} className="py-0.75!">
        {t(`agent.toolAccess.fidelity.${fidelity}`)}
      </Badge>
    </Tooltip>
  )
}
