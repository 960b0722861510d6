import type { GroupKey, MetricGroup, MetricScope, MetricViz } from '../../../api/cockpit-figures.ts'
import { text, textFor } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

export const metricGroupByLabel = (key: GroupKey) => `cockpit.metric.group.${key}` as TextKey
export const metricVizLabel = (viz: MetricViz) => `cockpit.viz.${viz}` as TextKey
const SCOPES = {
  workspace: 'cockpit.metricBuilder.scopeWorkspace',
  project: 'cockpit.metricBuilder.scopeProject',
  org: 'cockpit.metricBuilder.scopeOrg',
} as const
export const metricScopeLabel = (level: MetricScope['level']) => SCOPES[level] ?? SCOPES.workspace

const plain = (key: string) => key.replaceAll('_', ' ')

export const figureStatusName = (status: string) => textFor(`cockpit.status.${status}`, plain(status))

/** What a group is called: by the cloud, else by what its key stands for. */
export function figureGroupName(
  { key, label }: Pick<MetricGroup, 'key' | 'label'>,
  groupBy: GroupKey | undefined,
): string {
  if (label) return label
  if (key == null) return '—'
  if (key === 'no_priority') return text('cockpit.metric.noPriority')
  if (key === 'unassigned') return text('cockpit.metric.unassigned')
  if (groupBy === 'priority') return textFor(`common.priority.${key}`, key)
  if (groupBy === 'autonomyMode') return textFor(`agent.autonomy.${key}`, plain(key))
  if (groupBy === 'docType') return textFor(`docType.${key}`, plain(key))
  return groupBy === 'status' || groupBy === 'indexStatus' || groupBy === 'reviewStatus' ? figureStatusName(key) : key
}
