import { PROGRESS_PRESETS } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'

/** What is offered for a new column. Only owners can ask for a percentage that no status has. */
export function progressChoices(statuses: readonly ProgressStatus[], mayCreate: boolean): number[] {
  const known = statuses.map(({ progress }) => progress)
  return [...new Set(mayCreate ? [...PROGRESS_PRESETS, ...known] : known)].toSorted((a, b) => a - b)
}

export const asPercentage = (value: number) => Math.min(100, Math.max(0, Math.round(value)))
