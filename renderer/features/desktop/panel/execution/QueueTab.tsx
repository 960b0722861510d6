/*
 * Shows how many missions are waiting and lists the first few of them. The count and the rows come
 * from the same `waitingMissions` result.
 */
import { useText } from '../../../../core/i18n.ts'
import { waitingMissions } from '../../rules/runs.ts'
import type { RunnerPanelState } from '../state.ts'
import { RunnerEmptyState } from '../RunnerEmptyState.tsx'
import { RunnerStatTile } from '../RunnerStatTile.tsx'

/**
 * Limits the rows only. With 5 missions waiting the tile says 5 and the list shows 3.
 */
const MOST = 3

/** The missions that wait for this computer. */
export function QueueTab({ localExecution }: RunnerPanelState) {
  const t = useText()
  // No list and an empty list mean different things here: without one the tile shows a dash and
  // the text says that syncing is paused, while an empty one shows 0 and the text for an empty
  // queue.
  const waiting = waitingMissions(localExecution)
  return (
    <div className="grid gap-3">
      <RunnerStatTile title={t('desktop.localRunners.queue.title')} value={waiting?.length ?? '–'} />
      {!waiting?.length ? (
        <RunnerEmptyState
          label={waiting ? t('desktop.localRunners.queue.empty') : t('desktop.localRunners.queue.syncPaused')}
        />
      ) : (
        <ul className="divide-y divide-line rounded-lg border border-line">
          {waiting.slice(0, MOST).map(({ id, card, objective, project }) => (
            <li key={id} className="px-3 py-2.5">
              <p className="truncate leading-4.5 font-medium">{card?.title || objective || project.name}</p>
              <p className="truncate text-xs leading-4 text-muted">{project.name}</p>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
