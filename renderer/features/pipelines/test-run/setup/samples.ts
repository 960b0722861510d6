import type { HueOrColour } from '../../../../ui/format/hues.ts'

/** Cards that every workflow can be tried on. The cloud knows them by name, and in these words. */
export const TEST_SAMPLE_CARDS = [
  { name: 'basic_task', title: 'Implement user authentication', priority: 'high', status: 'In Progress' },
  {
    name: 'bug_report',
    title: 'Fix: Dashboard charts not loading on mobile',
    priority: 'critical',
    status: 'To Do',
  },
  { name: 'feature_request', title: 'Add export to CSV for project reports', priority: 'medium', status: 'To Do' },
] as const

export const SAMPLE_PRIORITY_STYLES: Record<(typeof TEST_SAMPLE_CARDS)[number]['priority'], HueOrColour> = {
  critical: 'rose',
  high: 'amber',
  medium: 'blue',
}
