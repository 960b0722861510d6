/*
 * Shows what an access configuration comes to: three figures, a warning when fewer tools take
 * effect than were configured, and a short row of tool chips. Loading is tried first, then a
 * missing summary, and only then are the figures drawn. All of it is derived from the props, and
 * each chip works out its look from its own verdict.
 */
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { AccessSummary } from '../logic/summary.ts'
import { localizeOrchestrationTool } from '../logic/tool-words.ts'
import type { Verdict } from '../logic/verdicts.ts'

/**
 * With 6 verdicts four chips are drawn and a last one says "+2"; with exactly 4 there is no such
 * chip.
 */
const SHOWN = 4
const CHIP = 'inline-flex h-7 max-w-full items-center gap-2 rounded-md border border-line px-2.5 text-xs leading-4'

/**
 * What takes effect outranks what was decided. A tool that is effectively denied gets muted text,
 * and its tooltip gives the reason in place of the description. Otherwise the tooltip falls back
 * to the name when the description is empty.
 */
function ToolChip({ verdict }: { verdict: Verdict }) {
  const t = useText()
  const { name, description } = localizeOrchestrationTool(verdict.tool, t)
  const isEffective = verdict.effective !== 'deny'
  // The denied case has to come first, or a tool set to `allow` that is effectively denied would
  // get the green dot. After that, `allow` is green and every other decision is amber.
  const dot = !isEffective ? 'bg-muted' : verdict.decision === 'allow' ? 'bg-success' : 'bg-warning'
  return (
    <li className="max-w-full">
      <Tooltip text={isEffective ? description || name : t('agent.toolAccess.summaryRunnerBlockedHint', { name })}>
        <span className={`${CHIP} ${isEffective ? '' : 'text-muted'}`}>
          <i aria-hidden className={`size-2 shrink-0 rounded-full ${dot}`} />
          <span className="truncate">{name}</span>
        </span>
      </Tooltip>
    </li>
  )
}

interface Props {
  summary: AccessSummary | undefined
  isLoading: boolean
}

export function SummaryBody({ summary, isLoading }: Props) {
  const t = useText()
  // Loading wins even over a summary that is already there, so old figures don't stand on screen
  // meanwhile.
  if (isLoading)
    return (
      <p role="status" className="flex min-h-18 items-center gap-2 text-xs text-muted">
        <Spinner />
        {t('agent.toolAccess.summaryLoading')}
      </p>
    )
  if (!summary) return <p className="text-xs text-muted">{t('agent.toolAccess.summaryUnavailable')}</p>
  const { allowed, approval, effective, verdicts } = summary
  // The configured total leaves denied tools out: 5 allowed and 2 with approval make 7. The
  // warning then appears when `effective` is 6 or less.
  const count = allowed + approval
  const figure = 'font-figure text-md font-bold tabular-nums'
  return (
    <div className="grid gap-3">
      <p className="flex flex-wrap items-baseline gap-x-5 gap-y-1 text-xs leading-5 text-muted">
        <span>
          <strong className={`${figure} text-ink`}>{count}</strong> {t('agent.toolAccess.summaryConfigured', { count })}
        </span>
        <span>
          <strong className={`${figure} text-success`}>{allowed}</strong> {t('agent.toolAccess.summaryDirect')}
        </span>
        <span>
          <strong className={`${figure} text-warning`}>{approval}</strong> {t('agent.toolAccess.summaryApproval')}
        </span>
      </p>
      {effective < count && (
        <Callout tone="warning">
          {t('agent.toolAccess.summaryEffectiveRunner', { effective, configured: count, count })}
        </Callout>
      )}
      {verdicts.length > 0 ? (
        <ul aria-label={t('agent.toolAccess.summaryToolsLabel')} className="flex flex-wrap gap-2">
          {verdicts.slice(0, SHOWN).map((verdict) => (
            <ToolChip key={verdict.tool.id} verdict={verdict} />
          ))}
          {verdicts.length > SHOWN && (
            <li className={`${CHIP} text-muted tabular-nums`}>{`+${verdicts.length - SHOWN}`}</li>
          )}
        </ul>
      ) : (
        <p className="text-xs text-muted">{t('agent.toolAccess.summaryNoTools')}</p>
      )}
    </div>
  )
}
