import type { PilotageDashboard, PilotageInsight } from '../../../../api/pilotage-records.ts'

export const MIN_SEVERITY_OPTIONS = ['all', 'medium', 'high'] as const
export type Severity = PilotageInsight['severity']
export const SEVERITY_RANK: Readonly<Record<Severity, number>> = { high: 3, medium: 2, low: 1 }

export interface RiskItem {
  key: string
  severity: Severity
  title: string
  impact?: string | null | undefined
  /** Where it was noticed. */
  source: string
  missionId?: string | undefined
}

type Dashboard = Pick<PilotageDashboard, 'insights' | 'missions'>

const noticedRisks = ({ insights }: Dashboard) =>
  insights
    .filter(({ type }) => type === 'risk' || type === 'warning')
    .map(({ id, severity, title, estimatedImpact, description, source = 'system', targetType, targetId }): RiskItem => {
      const missionId = targetType === 'mission' ? targetId : undefined
      return { key: `insight-${id}`, severity, title, impact: estimatedImpact || description, source, missionId }
    })

const blockedMissions = ({ missions }: Dashboard) =>
  missions
    .filter(({ status }) => status === 'blocked')
    .map(({ id, objective, blockedReason, openBlockersCount }): RiskItem => {
      const severity = openBlockersCount > 0 ? 'high' : 'medium'
      return {
        key: `mission-${id}`,
        severity,
        title: objective,
        impact: blockedReason,
        source: 'mission',
        missionId: id,
      }
    })

/**
 * What is in the way, worst first. A risk stands for the blocked mission that it is about, but only where it is shown
 * itself: neither a filter nor the length of the list may hide a blocked mission behind it.
 */
export function listRisks(dashboard: Dashboard, least: (typeof MIN_SEVERITY_OPTIONS)[number], most = Infinity) {
  const floor = least === 'all' ? 1 : SEVERITY_RANK[least]
  const isGrave = ({ severity }: RiskItem) => SEVERITY_RANK[severity] >= floor
  const [risks, missions] = [noticedRisks(dashboard).filter(isGrave), blockedMissions(dashboard).filter(isGrave)]
  const listed = (named: ReadonlySet<string | undefined>) =>
    [...risks, ...missions.filter(({ missionId }) => !named.has(missionId))].toSorted(
      (one, other) => SEVERITY_RANK[other.severity] - SEVERITY_RANK[one.severity],
    )

  let named = new Set(risks.map(({ missionId }) => missionId))
  const all = listed(named)
  let items = all.slice(0, most)
  // A mission that comes back may push out a risk that stood for another one.
  for (;;) {
    const shown = new Set(items.filter((item) => risks.includes(item)).map(({ missionId }) => missionId))
    const still = new Set([...named].filter((id) => shown.has(id)))
    if (still.size === named.size) return { items, total: all.length }
    named = still
    items = listed(named).slice(0, most)
  }
}
