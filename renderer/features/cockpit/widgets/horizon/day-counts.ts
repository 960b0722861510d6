import type { CockpitWidgetData } from '../../widget-data.ts'

export interface DayCount {
  count: number
  /** What shows in its place. */
  value: number | string
  /** Why there is no figure. */
  trouble: 'common.loading' | 'common.loadingError' | null
}

/** The counts that a day begins with. One that isn't there yet, or could not be read, is no zero. */
export function dayCounts(data: CockpitWidgetData) {
  const { documentsTotal = 0, pipelines = [], pendingApprovals = [], agentPendingProposals = [] } = data
  const { tier2Loading, areGatesUnknown = false, unknown = [] } = data
  const tell = (count: number, isUnknown: boolean): DayCount => {
    const trouble = tier2Loading ? 'common.loading' : isUnknown ? 'common.loadingError' : null
    return count || !trouble ? { count, value: count, trouble: null } : { count, value: '–', trouble }
  }
  return {
    documents: tell(documentsTotal, unknown.includes('documents')),
    gates: tell(pendingApprovals.length + agentPendingProposals.length, areGatesUnknown),
    pipelines: tell(pipelines.length, unknown.includes('pipelines')),
  }
}
