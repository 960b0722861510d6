import type { CockpitWidgetData } from '../../widget-data.ts'

/** What stands beside the number of open decisions: nothing waits only once everything is known that could. */
export const gatesDetail = (gates: number, { tier2Loading, areGatesUnknown }: CockpitWidgetData) =>
  gates
    ? 'dashboard.hz.pending'
    : tier2Loading
      ? 'common.loading'
      : areGatesUnknown
        ? 'common.loadingError'
        : 'dashboard.hz.allClear'
