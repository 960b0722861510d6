/*
 * Holds the display parts that the context panels are made of: a ranked list of counts, the list
 * of gates and the grid of figures. They keep no state and draw straight from the report.
 * Diagnostics takes its sums and its number of closed gates from the same helpers that the signals
 * are judged by, so panel and signals agree. Breakdown shows the entries topEntries lets through,
 * six unless told otherwise, and a dash when there are none.
 */
import type { AdminContextIntelligence } from '../../../../api/admin-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { Surface } from '../../../../ui/Surface.tsx'
import { AdminStatCard } from '../../kit/AdminStatCard.tsx'
import { HueBadge } from '../../kit/AdminStatusBadge.tsx'
import { disabledGates, topEntries, totalsOf } from './signals.ts'

/**
 * Turns a raw key into words: 'memory_review_ui' reads 'memory review ui'.
 */
const readable = (name: string) => name.replaceAll('_', ' ')

/** What there is most of. */
export const Breakdown = ({ title, counts }: { title: string; counts: Readonly<Record<string, number>> }) => (
  <Surface className="grid content-start gap-1 p-4">
    <h4 className="font-medium">{title}</h4>
    <dl className="grid gap-1">
      {topEntries(counts).map(([name, count]) => (
        <div key={name} className="flex justify-between gap-3">
          <dt className="truncate text-muted">{readable(name)}</dt>
          <dd className="tabular-nums">{formatNumber(count)}</dd>
        </div>
      ))}
    </dl>
    {topEntries(counts).length === 0 && <p className="text-muted">-</p>}
  </Surface>
)

/** What is rolled out, and why the rest is not. */
export function GateList({ gates }: Pick<AdminContextIntelligence, 'gates'>) {
  // The text key is put together from the gate's key at run time, so the readable key goes along
  // as second argument. Rows keep the order of the object, and the reason is shown for open gates
  // as well as closed ones.
  const t = useText()
  return (
    <ul className="grid gap-2">
      {Object.entries(gates).map(([key, { enabled, reason }]) => (
        <li key={key} className="flex items-center gap-3 rounded-lg border border-line px-4 py-2.5 leading-4.5">
          <span className="min-w-0 flex-1">
            <span className="block font-medium">{textFor(`admin.contextIntelligence.gate.${key}`, readable(key))}</span>
            <span className="block text-xs text-muted">{reason}</span>
          </span>
          <HueBadge hue={enabled ? 'emerald' : 'rose'}>{t(enabled ? 'common.enabled' : 'common.disabled')}</HueBadge>
        </li>
      ))}
    </ul>
  )
}

/** All figures of the period beside each other. */
export function Diagnostics({ report }: { report: AdminContextIntelligence }) {
  const t = useText()
  const { memory, digests, aiUsage } = report
  // Sums over the status counts, reckoned once for three of the cards below.
  const totals = totalsOf(report)
  // This total counts candidates; totals.memories counts memory items by status, which is another
  // figure. The rates are already percentages, so 50 is formatted as 50 and not multiplied.
  const { total, confirmationRate, rejectionRate } = memory.candidates
  return (
    <div className="grid grid-cols-2 gap-3">
      <AdminStatCard label={t('admin.contextIntelligence.candidates')} value={total} />
      <AdminStatCard label={t('admin.contextIntelligence.confirmationRate')} value={formatPercent(confirmationRate)} />
      <AdminStatCard label={t('admin.contextIntelligence.rejectionRate')} value={formatPercent(rejectionRate)} />
      <AdminStatCard label={t('admin.contextIntelligence.memoryItems')} value={totals.memories} />
      <AdminStatCard label={t('admin.contextIntelligence.toolRuns')} value={totals.tools} />
      <AdminStatCard label={t('admin.contextIntelligence.promptTokens')} value={aiUsage.promptTokens} />
      <AdminStatCard label={t('admin.contextIntelligence.digests')} value={totals.digests} />
      <AdminStatCard label={t('admin.contextIntelligence.disabledGates')} value={disabledGates(report).length} />
      <div className="col-span-2 grid gap-3">
        <Breakdown title={t('admin.contextIntelligence.memoryKinds')} counts={memory.byKind} />
        <Breakdown title={t('admin.contextIntelligence.digestSources')} counts={digests.bySource} />
      </div>
    </div>
  )
}
