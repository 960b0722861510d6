export { useDashboardActions } from './data/actions.ts'
export { useDashboardData } from './data/dashboard-data.ts'
export { widgetDataOf } from './data/widget-data.ts'
