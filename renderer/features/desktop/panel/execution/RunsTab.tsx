/*
 * Lists the recent runs that the caller passes in, one `LocalRunRow` each, under a tile with their
 * number.
 */
import type { LocalExecutionRecord } from '../../../../../shared/bridge/localExecution.ts'
import { useText } from '../../../../core/i18n.ts'
import { RunnerEmptyState } from '../RunnerEmptyState.tsx'
import type { RunnerPanel } from '../runner-panel.ts'
import { RunnerStatTile } from '../RunnerStatTile.tsx'
import type { RunnerPanelState } from '../state.ts'
import { LocalRunRow } from './LocalRunRow.tsx'

interface Props {
  panel: RunnerPanel
  /**
   * Not read here but handed to each row, which needs the repositories, the executions and the
   * busy key for its decision buttons.
   */
  state: RunnerPanelState
  /**
   * Shown in the given order and without a limit, so sorting and trimming are up to the caller.
   * The tile counts this list, not the executions in `state`.
   */
  recentRuns: LocalExecutionRecord[]
}

/** How the last runs of this computer ended. */
export function RunsTab({ panel, state, recentRuns }: Props) {
  const t = useText()
  return (
    <div className="grid gap-3">
      <RunnerStatTile title={t('desktop.localRunners.runs.title')} value={recentRuns.length} />
      {recentRuns.length === 0 ? (
        <RunnerEmptyState label={t('desktop.localRunners.runs.empty')} />
      ) : (
        <ul className="divide-y divide-line overflow-hidden rounded-lg border border-line">
          {recentRuns.map((record) => (
            <LocalRunRow key={record.id} record={record} panel={panel} state={state} />
          ))}
        </ul>
      )}
    </div>
  )
}
