import { CalendarClock, Pause, Play, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { PilotageAgent, StandingOrder } from '../../../../api/pilotage-records.ts'
import { useLanguage, useText } from '../../../../core/i18n.ts'
import { ConfirmDialog } from '../../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { formatAgeShort } from '../../kit/options.ts'
import { decideOn, useRowLocks } from '../../kit/row-locks.ts'
import { WidgetEmptyState } from '../../kit/states.tsx'
import type { CockpitWidgetActions } from '../../widget-data.ts'
import { describeCronSchedule } from './schedule.ts'

interface EntryProps {
  order: StandingOrder
  onToggle: CockpitWidgetActions['onToggleStandingOrder']
  onDelete: ((order: StandingOrder) => void) | undefined
}

function OrderEntry({ order, onToggle, onDelete }: EntryProps) {
  const t = useText()
  const now = useNow('minute')
  const language = useLanguage()
  const decision = useRowLocks()(order)
  const { id, objective, schedule, enabled, lastRunAt } = order
  const age = formatAgeShort(lastRunAt, now)
  const [Sign, toggleKey] = enabled
    ? ([Pause, 'cockpit.widgets.agentObs.orderPause'] as const)
    : ([Play, 'cockpit.widgets.agentObs.orderResume'] as const)
  return (
    <li className="flex items-center gap-2 rounded-lg border border-line bg-elevated/40 py-2 pr-2 pl-3">
      <div className="grid min-w-0 flex-1 justify-items-start gap-1">
        <span className="flex max-w-full items-center gap-2">
          <i aria-hidden className={`size-1.5 shrink-0 rounded-full ${enabled ? 'bg-success' : 'bg-slate'}`} />
          <Tooltip text={objective} onlyWhenTruncated className="flex min-w-0">
            <span className="truncate font-medium">{objective}</span>
          </Tooltip>
        </span>
        <span className="flex max-w-full flex-wrap items-center gap-x-3 gap-y-1 text-xs text-muted">
          <Tooltip text={schedule}>
            <Tag hue="blue" icon={<CalendarClock aria-hidden />}>
              {describeCronSchedule(schedule, t, language)}
            </Tag>
          </Tooltip>
          <span>{t(enabled ? 'cockpit.widgets.agentObs.orderEnabled' : 'cockpit.widgets.agentObs.orderDisabled')}</span>
          {age && <span>{t('cockpit.widgets.agentObs.lastRun', { time: age })}</span>}
        </span>
      </div>
      {onToggle && (
        <IconButton
          size="sm"
          icon={decision === 'toggle' ? <Spinner /> : <Sign />}
          label={t(toggleKey)}
          disabled={decision === 'delete'}
          aria-busy={decision === 'toggle' || undefined}
          onClick={() => void decideOn(order, 'toggle', () => onToggle(id, !enabled))}
        />
      )}
      {onDelete && (
        <IconButton
          size="sm"
          icon={decision === 'delete' ? <Spinner /> : <Trash2 />}
          label={t('common.delete')}
          disabled={decision === 'toggle'}
          aria-busy={decision === 'delete' || undefined}
          onClick={() => onDelete(order)}
        />
      )}
    </li>
  )
}

/** What an agent does again and again without being asked. */
export function OrdersTab({ agent, actions }: { agent: PilotageAgent; actions: CockpitWidgetActions }) {
  const t = useText()
  const [doomed, setDoomed] = useState<StandingOrder | null>(null)
  const { agentId, standingOrders } = agent
  const canManage = actions.canManagePilotage !== false
  const onToggle = canManage ? actions.onToggleStandingOrder : undefined
  const onDelete = canManage ? actions.onDeleteStandingOrder : undefined
  if (!standingOrders.length)
    return (
      <WidgetEmptyState
        icon={CalendarClock}
        title={t('cockpit.widgets.agentObs.ordersEmpty')}
        hint={t('cockpit.widgets.agentObs.ordersEmptyHint')}
      />
    )
  return (
    <>
      <ScrollArea place={`orders ${agentId}`} label={t('cockpit.widgets.agentObs.tabs.orders')}>
        <ul className="grid gap-2">
          {standingOrders.map((order) => (
            <OrderEntry key={order.id} order={order} onToggle={onToggle} onDelete={onDelete && setDoomed} />
          ))}
        </ul>
      </ScrollArea>
      <ConfirmDialog
        danger
        isOpen={doomed !== null}
        title={t('cockpit.widgets.agentObs.orderDeleteTitle')}
        message={t('cockpit.widgets.agentObs.orderDeleteMessage', { objective: doomed?.objective ?? '' })}
        confirmLabel={t('common.delete')}
        onConfirm={() => {
          setDoomed(null)
          if (doomed && onDelete) void decideOn(doomed, 'delete', () => onDelete(doomed.id))
        }}
        onCancel={() => setDoomed(null)}
      />
    </>
  )
}
