import type { GroupKey, MetricGroup } from '../../../api/cockpit-figures.ts'
import { text, textFor } from '../../../core/i18n.ts'

const plain = (key: string) => key.replaceAll('_', ' ')

export const figureStatusName = (status: string) => textFor(`cockpit.status.${status}`, plain(status))

/** What a group is called: by the cloud, else by what its key stands for. */
export function figureGroupName(
  { key, label }: Pick<MetricGroup, 'key' | 'label'>,
  groupBy: GroupKey | undefined,
): string {
  if (label) return label
  if (key === 'no_priority') return text('cockpit.metric.noPriority')
  if (key === 'unassigned') return text('cockpit.metric.unassigned')
  if (groupBy === 'priority') return textFor(`common.priority.${key}`, key)
  if (groupBy === 'autonomyMode') return textFor(`agent.autonomy.${key}`, plain(key))
  if (groupBy === 'docType') return textFor(`docType.${key}`, plain(key))
  return groupBy === 'status' || groupBy === 'indexStatus' || groupBy === 'reviewStatus' ? figureStatusName(key) : key
}
