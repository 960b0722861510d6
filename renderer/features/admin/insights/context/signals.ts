/*
 * Judges a context report: it finds what needs attention, then turns that into a score and a tone.
 * Totals are summed first, contextIntelligenceSignals compares them and the report with fixed
 * limits, contextHealthScore subtracts a cost per signal from 100, and contextHealthTone sorts the
 * score into three bands. Everything here is a pure function of its input.
 */
import type { AdminContextIntelligence } from '../../../../api/admin-records.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'

export type ContextAction = 'gates' | 'memory-review' | 'diagnostics' | 'audit-panel' | 'none'
type Severity = 'critical' | 'warning' | 'info' | 'healthy'

export interface HealthSignal {
  id: string
  severity: Severity
  titleKey: TextKey
  actionKey?: TextKey
  action: ContextAction
  /**
   * Absent on the healthy signal; otherwise a count or a ready percentage text.
   */
  metric?: number | string
}

type Counts = Readonly<Record<string, number>>
type Report = AdminContextIntelligence

const MOST_SIGNALS = 5
/**
 * Points off the score per signal: one critical and one warning leave 100 - 35 - 18 = 47, a
 * 'risk'.
 */
const COSTS: Record<Severity, number> = { critical: 35, warning: 18, info: 7, healthy: 0 }
/** Without these two, agents work from nothing and nobody looks at what they learn. */
const VITAL_GATES = new Set(['retrieval', 'memory_review_ui'])

export const sumOf = (counts: Counts) => Object.values(counts).reduce((sum, count) => sum + count, 0)
/**
 * Only the keys are lowercased, so the names passed in must be lowercase already. 'Denied' and
 * 'denied' are added up.
 */
const sumOfStatuses = (counts: Counts, names: readonly string[]) =>
  Object.entries(counts).reduce((sum, [name, count]) => (names.includes(name.toLowerCase()) ? sum + count : sum), 0)
/**
 * toSorted works on a copy and is stable, so equal counts keep their order.
 */
export const topEntries = (counts: Counts, most = 6) =>
  Object.entries(counts)
    .toSorted(([, a], [, b]) => b - a)
    .slice(0, most)

export const totalsOf = ({ memory, digests, tools, audit, missions }: Report) => ({
  memories: sumOf(memory.byStatus),
  digests: sumOf(digests.byStatus),
  tools: sumOf(tools.byStatus),
  audit: sumOf(audit.byAction),
  missions: sumOf(missions.byStatus),
})
type Totals = ReturnType<typeof totalsOf>

export const disabledGates = ({ gates }: Report) => Object.values(gates).filter(({ enabled }) => !enabled)
/**
 * A gate the report doesn't list counts as off here, while disabledGates sees only listed ones.
 */
const isOn = ({ gates }: Report, feature: string) => gates[feature]?.enabled ?? false

const ACTION_TEXTS = {
  gates: 'admin.contextIntelligence.action.openGates',
  'memory-review': 'admin.contextIntelligence.action.openMemoryInbox',
  diagnostics: 'admin.contextIntelligence.action.openDiagnostics',
  'audit-panel': 'admin.contextIntelligence.action.openAuditLog',
} as const

/** What of the platform's context intelligence needs somebody, the gravest kind of thing first. */
export function contextIntelligenceSignals(report: Report, totals: Totals): HealthSignal[] {
  const { memory, tools, missions } = report
  const { total, confirmed, rejected, rejectionRate } = memory.candidates
  const off = disabledGates(report)
  // Answers may outnumber candidates: 1 - 2 - 0 gives 0 pending, not -1.
  const pending = Math.max(0, total - confirmed - rejected)
  const failed = sumOfStatuses(tools.byStatus, ['failed', 'error', 'errored'])
  const denied = sumOfStatuses(tools.byStatus, ['denied', 'policy_denied', 'rejected'])
  const deprecated = sumOfStatuses(memory.byStatus, ['deprecated'])

  const signals: HealthSignal[] = []
  const add = (
    id: string,
    severity: Severity,
    name: string,
    action: keyof typeof ACTION_TEXTS,
    metric: number | string,
  ) =>
    signals.push({
      id,
      severity,
      action,
      metric,
      titleKey: `admin.contextIntelligence.signal.${name}.title` as TextKey,
      actionKey: ACTION_TEXTS[action],
    })

  if (off.length)
    add(
      'disabled-gates',
      off.some(({ feature }) => VITAL_GATES.has(feature)) ? 'critical' : 'warning',
      'disabledGates',
      'gates',
      off.length,
    )
  if (pending)
    add('pending-candidates', pending >= 10 ? 'warning' : 'info', 'pendingCandidates', 'memory-review', pending)
  // No candidates is worth a word only if distillation is on and tools have run.
  if (total === 0 && isOn(report, 'distillation') && totals.tools > 0)
    add('no-candidates', 'info', 'noCandidates', 'diagnostics', 0)
  if (total >= 5 && rejectionRate >= 50)
    add('high-rejection', 'warning', 'highRejection', 'memory-review', formatPercent(rejectionRate))
  if (failed || denied) add('tool-errors', failed ? 'warning' : 'info', 'toolErrors', 'audit-panel', failed + denied)
  // Without any missions the rate says nothing; exactly 70 still passes.
  if (totals.missions > 0 && missions.successRate < 70)
    add('mission-health', 'warning', 'missionHealth', 'diagnostics', formatPercent(missions.successRate))
  if (isOn(report, 'digests') && totals.digests === 0 && (totals.memories > 0 || totals.tools > 0))
    add('digest-idle', 'info', 'digestIdle', 'diagnostics', totals.digests)
  // One deprecated of four is 0.25 and counts.
  if (deprecated && deprecated / totals.memories >= 0.25)
    add('deprecated-share', 'info', 'deprecatedShare', 'memory-review', deprecated)

  // The cut follows the order of the checks above, and what it drops costs no points either.
  if (signals.length) return signals.slice(0, MOST_SIGNALS)
  return [
    {
      id: 'healthy',
      severity: 'healthy',
      action: 'none',
      titleKey: 'admin.contextIntelligence.signal.healthy.title',
    },
  ]
}

export const contextHealthScore = (signals: readonly HealthSignal[]) =>
  Math.max(0, 100 - signals.reduce((sum, { severity }) => sum + COSTS[severity], 0))

/**
 * Both limits belong to the better band: 85 is 'good', 65 is 'watch'.
 */
export const contextHealthTone = (score: number) => (score >= 85 ? 'good' : score >= 65 ? 'watch' : 'risk')
