import { Activity, ArrowUpRight } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { ActivityRowView } from './ActivityRowView.tsx'
import type { useCancelling } from './cancelling.tsx'
import { isActiveRun, missionTitle, type ActivityFilter, type ActivityRow } from './rows.ts'

const EMPTY: Record<Exclude<ActivityFilter, 'all'>, TextKey> = {
  queued: 'aiActivity.empty.filtered.queued',
  running: 'aiActivity.empty.filtered.running',
  awaiting_approval: 'aiActivity.empty.filtered.awaitingApproval',
  completed: 'aiActivity.empty.filtered.completed',
  failed: 'aiActivity.empty.filtered.failed',
  cancelled: 'aiActivity.empty.filtered.cancelled',
}

interface Props {
  rows: readonly ActivityRow[]
  /** Names the list. */
  place: string
  filter: ActivityFilter
  openId: string | undefined
  cancelling: ReturnType<typeof useCancelling>
  onPick(runId: string): void
}

/** Runs, which open beside the list, and the tasks of this computer, which lead elsewhere. */
export function ActivityList({ rows, place, filter, openId, cancelling, onPick }: Props) {
  const t = useText()
  return (
    <List
      label={t('aiActivity.title')}
      place={`${place} ${filter}`}
      rows={rows}
      nameOf={(row) => ('run' in row ? missionTitle(row.run) : (row.task.label ?? ''))}
      rowHeight={52}
      currentId={openId}
      onOpen={(row) => 'run' in row && onPick(row.id)}
      actionsOf={(row) =>
        'run' in row
          ? isActiveRun(row.run) && (
              <Button
                variant="secondary"
                size="sm"
                aria-label={t('aiActivity.action.cancelMission')}
                disabled={cancelling.isCancelling(row.id)}
                onClick={() => cancelling.ask(row.run)}
              >
                {t('aiActivity.action.cancel')}
              </Button>
            )
          : row.task.detailPath && (
              <ButtonLink variant="secondary" size="sm" to={row.task.detailPath}>
                {t('aiTasks.viewRun')}
                <ArrowUpRight size={14} aria-hidden />
              </ButtonLink>
            )
      }
      fadesIn
    >
      {(row) => <ActivityRowView row={row} />}
    </List>
  )
}

/** `onShowAll` is given where the filter alone hides what there is. */
export function NoActivity({ filter, onShowAll }: { filter: ActivityFilter; onShowAll: (() => void) | undefined }) {
  const t = useText()
  const icon = <Activity aria-hidden />
  if (filter === 'all' || !onShowAll)
    return <PaneEmpty icon={icon} title={t('aiActivity.empty.noMissions')} description={t('aiActivity.empty.hint')} />
  return (
    <PaneEmpty
      icon={icon}
      title={t(EMPTY[filter])}
      action={
        <Button variant="secondary" size="sm" onClick={onShowAll}>
          {t('aiActivity.empty.showAll')}
        </Button>
      }
    />
  )
}
