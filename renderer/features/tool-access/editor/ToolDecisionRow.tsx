/*
 * Draws one tool with its badges, its notice and the control for its decision. The tool's fidelity
 * settles whether the decision is open or fixed, and the verdict settles what else has to be said.
 * The row keeps no state: its place comes in through `style`, and pointing, deciding and reviewing
 * go up through callbacks.
 */
import type { CSSProperties, PointerEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import type { ToolDecision } from '../../../api/tool-access.ts'
import { Button } from '../../../ui/Button.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { localizeOrchestrationTool } from '../logic/tool-words.ts'
import type { Verdict } from '../logic/verdicts.ts'
import { DecisionControl } from './ChoiceControl.tsx'
import { FidelityBadge } from './FidelityBadge.tsx'

/** Of every row, so that their places are computed and never measured. */
export const TOOL_ROW_HEIGHT = 92

interface Props {
  verdict: Verdict
  isActive: boolean
  disabled: boolean
  isPartialAccepted: boolean
  /**
   * Brings the row's `top`, without which all rows would lie on one another, as they are
   * positioned absolutely. Row 10 lies at 10 * 92 = 920.
   */
  style: CSSProperties
  /** The pointer itself moved, not the list below it. */
  onPoint(): void
  onDecision(decision: ToolDecision): void
  onReview(): void
}

/**
 * The class `h-23` has to stay equal to `TOOL_ROW_HEIGHT`: 23 * 0.25rem is 5.75rem, or 92px at a
 * root size of 16px. Pointer events without movement are ignored, or a list scrolled by the arrow
 * keys would hand the active row back to whatever came under the pointer.
 */
export function ToolDecisionRow({ verdict, isActive, disabled, isPartialAccepted, ...row }: Props) {
  const t = useText()
  const { decision, effective, needsReview } = verdict
  const tool = localizeOrchestrationTool(verdict.tool, t)
  const isUnsupported = tool.fidelity === 'unsupported'
  // A partly supported tool stays closed until partial support has been accepted for the editor as
  // a whole.
  const isPending = tool.fidelity === 'partial' && !isPartialAccepted
  // A fixed row shows `deny` and disables its control, whatever `decision` holds. Only the display
  // changes; the verdict is left as it is.
  const isFixed = isUnsupported || isPending
  // Somebody chose to be asked, yet the tool is effectively denied. Fixed rows are left out
  // because they have notices of their own, so at most one of the three is shown.
  const isUnheard = !isFixed && decision === 'ask' && effective === 'deny'
  return (
    <li
      id={`tool-access-${tool.id}`}
      aria-current={isActive || undefined}
      style={row.style}
      onPointerMove={(event: PointerEvent) => (event.movementX || event.movementY) && row.onPoint()}
      className={`absolute inset-x-0 flex h-23 items-center gap-4 border-b border-line px-3 ${isActive ? 'bg-hover shadow-[inset_2px_0_var(--quillon-accent)]' : ''}`}
    >
      <div className="min-w-0 flex-1">
        <div className="flex min-w-0 items-center gap-2 leading-6">
          <span className="truncate font-medium">{tool.name}</span>
          {/* On every other tool it would say the same, in green beside "Off". */}
          {tool.fidelity !== 'exact' && <FidelityBadge fidelity={tool.fidelity} />}
          {tool.riskLevel !== 'safe' && <Badge className="py-0.75!">{t('agent.toolAccess.sensitive')}</Badge>}
          {needsReview && (
            <Button variant="secondary" size="sm" className="h-6 px-2!" disabled={disabled} onClick={row.onReview}>
              {t('agent.toolAccess.reviewSignature')}
            </Button>
          )}
        </div>
        <p className="truncate text-xs leading-4.5 text-muted">{tool.description}</p>
        <p className="flex min-w-0 gap-2 text-2xs leading-4.5">
          <code className="shrink-0 text-faint">{tool.id}</code>
          <span className="truncate text-warning">
            {isPending && t('agent.toolAccess.partialReview')}
            {isUnheard && t('agent.toolAccess.approvalUnavailable')}
            {isUnsupported && t('agent.toolAccess.unsupportedRunner')}
          </span>
        </p>
      </div>
      <DecisionControl
        value={isFixed ? 'deny' : decision}
        disabled={disabled || isFixed}
        label={phrase(tool.name, ' ', t('agent.toolAccess.decision'))}
        onChange={row.onDecision}
      />
    </li>
  )
}
