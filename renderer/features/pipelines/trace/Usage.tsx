/*
 * Shows how many tokens were used, with the cost beside them for those who may see it.
 * TokenUsageBar reads loose usage fields and draws the shares below a TokenCount, which leaves the
 * cost to AiCost, so both follow the same rule on who sees it.
 */
import { Coins } from 'lucide-react'
import { useAuth } from '../../../contexts/auth.tsx'
import { useText } from '../../../core/i18n.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { formatCost } from '../runs/formats.ts'
import type { Fields } from '../test-run/events.ts'
import { numberOf } from '../test-run/payload.ts'

/** Costs concern those who run the platform. */
export function AiCost({ cost }: { cost: number | undefined }) {
  const { user } = useAuth()
  // Nothing is drawn without a user, or for a cost that is missing, zero, negative or NaN.
  if (!user?.isSuperAdmin || !cost || cost < 0) return null
  return <span className="tabular-nums">{formatCost(cost)}</span>
}

export function TokenCount({ tokens, cost }: { tokens: number; cost: number | undefined }) {
  const t = useText()
  return (
    <span className="inline-flex flex-wrap items-center gap-x-2 tabular-nums">
      <span className="inline-flex items-center gap-1">
        <Coins size={12} aria-hidden />
        {t('pipelines.testRun.tokens', { count: tokens, tokens: formatNumber(tokens) })}
      </span>
      <AiCost cost={cost} />
    </span>
  )
}

/**
 * The bar itself is hidden from screen readers, so these lines carry its figures. `look` has to be
 * the colour class of the matching part of the bar.
 */
const Legend = ({ look, label, tokens }: { look: string; label: string; tokens: number }) => (
  <span className="flex items-center gap-1.5">
    <i className={`size-2 rounded-full ${look}`} />
    {label} {formatNumber(tokens)}
  </span>
)

/** How much of what a model read and wrote was the one, and how much the other. */
export function TokenUsageBar({ usage }: { usage: Fields }) {
  const t = useText()
  const total = numberOf(usage['totalTokens']) ?? 0
  // Guards the divisions below: a missing total counts as 0, and shares of it could not be worked
  // out.
  if (total <= 0) return null
  // Both widths are shares of the total, not of their own sum: with 1000 in all, 700 for the
  // prompt and 200 for the completion, the parts are 70% and 20% wide and a tenth of the bar stays
  // empty.
  const [prompt, completion] = [numberOf(usage['promptTokens']) ?? 0, numberOf(usage['completionTokens']) ?? 0]
  return (
    <div className="grid gap-1.5 text-muted tabular-nums">
      <TokenCount tokens={total} cost={numberOf(usage['cost'])} />
      <div aria-hidden className="flex h-1.5 overflow-hidden rounded-full bg-press">
        <i className="bg-violet" style={{ width: `${(prompt / total) * 100}%` }} />
        <i className="bg-sky" style={{ width: `${(completion / total) * 100}%` }} />
      </div>
      <p className="flex flex-wrap gap-x-4">
        <Legend look="bg-violet" label={t('pipelines.testRun.promptTokens')} tokens={prompt} />
        <Legend look="bg-sky" label={t('pipelines.testRun.completionTokens')} tokens={completion} />
      </p>
    </div>
  )
}
