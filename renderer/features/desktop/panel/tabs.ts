/*
 * Turns the panel's state into one badge and one tone for each tab. The figures are computed anew
 * from the arguments at each call and nothing is kept, so a tab can't lag behind the state it was
 * given.
 */
import type { LocalExecutionRecord } from '../../../../shared/bridge/localExecution.ts'
import { text } from '../../../core/i18n.ts'
import { isCancelledRun, waitingMissions } from '../rules/runs.ts'
import type { LocalRunnersTab } from './LocalRunnersTabs.tsx'
import { sharedReadyModelCount, type ReadyModelGroup } from './models/catalog.ts'
import type { RunnerPanelState } from './state.ts'

/**
 * A run that counts as cancelled raises no alarm, even where its status is interrupted or failed.
 */
const needsLook = (record: LocalExecutionRecord) =>
  !isCancelledRun(record) && (record.status === 'interrupted' || record.status === 'failed')

/** How each part of the panel stands, in a figure and a colour. */
export function tabsOf(
  { localExecution, sharedModels, diagnostics, repositories }: RunnerPanelState,
  groups: readonly ReadyModelGroup[],
  recentRuns: readonly LocalExecutionRecord[],
): LocalRunnersTab[] {
  const { active, executions } = localExecution
  const waiting = waitingMissions(localExecution)
  const ready = groups.flatMap(({ models }) => models).length
  // Null diagnostics count as none found, so before the first answer the apps tab shows "…" in the
  // attention tone. With two of five found it shows "2/5" in the working tone.
  const found = diagnostics?.filter(({ state }) => state === 'found').length ?? 0
  // Shown only while execution is active; otherwise the badge says off, whatever this count is.
  const running = executions.filter(({ status }) => status === 'running').length
  return [
    {
      id: 'execution',
      badge: active ? String(running) : text('desktop.localRunners.tabs.off'),
      tone: active ? 'working' : 'nothing',
    },
    {
      id: 'models',
      badge: `${sharedReadyModelCount(groups, sharedModels)}/${ready}`,
      tone: ready > 0 ? 'look' : 'nothing',
    },
    {
      id: 'apps',
      badge: diagnostics ? `${found}/${diagnostics.length}` : '…',
      tone: found > 0 ? 'working' : 'attention',
    },
    {
      id: 'repositories',
      badge: String(repositories.length),
      tone: repositories.length > 0 ? 'working' : 'attention',
    },
    { id: 'queue', badge: String(waiting?.length ?? '–'), tone: waiting?.length ? 'look' : 'nothing' },
    {
      id: 'runs',
      badge: String(recentRuns.length),
      tone: recentRuns.some(needsLook) ? 'attention' : 'nothing',
    },
  ]
}
