import type { TextKey } from '../../../../core/texts.ts'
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

type Sample = (typeof TEST_SAMPLE_CARDS)[number]

export const SAMPLE_PRIORITY_STYLES: Record<Sample['priority'], HueOrColour> = {
  critical: 'rose',
  high: 'amber',
  medium: 'blue',
}

/** What the cloud's words are for who reads them here. */
export const SAMPLE_WORDS: Record<Sample['priority' | 'status'], TextKey> = {
  critical: 'pipelines.testRun.preset.priorityCritical',
  high: 'pipelines.testRun.preset.priorityHigh',
  medium: 'pipelines.testRun.preset.priorityMedium',
  'In Progress': 'pipelines.testRun.preset.statusInProgress',
  'To Do': 'pipelines.testRun.preset.statusTodo',
}
