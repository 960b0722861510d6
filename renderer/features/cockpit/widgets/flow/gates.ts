import type { CockpitWidgetActions, CockpitWidgetData } from '../../widget-data.ts'

/** What has waited longer has waited too long. */
export const GATE_BREACH_MS = 48 * 3600_000

export interface WaitingGate {
  id: string
  kind: 'pipeline' | 'decision' | 'agent'
  label: string
  since: string
  onClick: (() => void) | undefined
}

/** A time that can't be read comes last instead of mixing up the others. */
const timeOf = ({ since }: WaitingGate) => Date.parse(since) || Infinity

/** Approvals, decisions and requests of agents in one list, longest waiting first. */
export function waitingGates(
  { pendingApprovals = [], dashboard, agentPendingProposals = [] }: CockpitWidgetData,
  { openDashboardPanel, onDecisionClick }: CockpitWidgetActions,
): WaitingGate[] {
  const openGates = openDashboardPanel && (() => openDashboardPanel('gates'))
  return [
    ...pendingApprovals.map(({ id, pipeline, card, startedAt }): WaitingGate => ({
      id: `pl-${id}`,
      kind: 'pipeline',
      label: pipeline?.name || card?.title || '—',
      since: startedAt,
      onClick: openGates,
    })),
    ...dashboard.decisions
      .filter(({ status }) => status === 'proposed')
      .map(({ id, title, createdAt }): WaitingGate => ({
        id: `dec-${id}`,
        kind: 'decision',
        label: title,
        since: createdAt,
        onClick: onDecisionClick && (() => onDecisionClick(id)),
      })),
    ...agentPendingProposals.map(({ id, description, createdAt }): WaitingGate => ({
      id: `ag-${id}`,
      kind: 'agent',
      label: description,
      since: createdAt,
      onClick: openGates,
    })),
  ].toSorted((one, other) => {
    const [first, second] = [timeOf(one), timeOf(other)]
    return first === second ? 0 : first - second
  })
}
