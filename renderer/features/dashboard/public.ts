import { lend } from '../../core/lend.ts'

export { useDashboardActions } from './data/actions.ts'
export { useDashboardData } from './data/dashboard-data.ts'
export { widgetDataOf } from './data/widget-data.ts'

/** A member of the workspace in full, for a panel. */
export const MemberDetailPanel = lend('dashboard', async () => ({
  default: (await import('./panels/member/MemberDetailPanel.tsx')).MemberDetailPanel,
}))
