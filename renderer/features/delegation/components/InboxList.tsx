import type { DelegationDelivery, DelegationItem } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { List } from '../../../ui/rows/List.tsx'
import type { RowsProps } from '../../../ui/rows/Rows.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Inbox } from '../data/inbox.ts'
import { inboxKey, type Place } from '../data/place.ts'
import type { Tab } from '../data/selection.ts'
import { stateOf } from '../logic/deliveries.ts'
import { useItemTitle } from './item-header.tsx'
import { lookOf, lookOfState, nameOf } from './looks.ts'

interface Props<Row> {
  rows: readonly Row[]
  place: Place
  currentId: string | undefined
  onOpen(row: Row, how: 'by key' | 'by click'): void
}

/** What both lists have in common. */
const rowsOf = <Row extends { id: string }>(
  tab: Tab,
  { place, ...props }: Props<Row>,
  nameOf: (row: Row) => string,
) => {
  const here = `${place.wsBase}/delegation${tab === 'actions' ? '?item=' : '?tab=deliveries&delivery='}`
  return {
    ...props,
    nameOf,
    rowHeight: 52,
    place: [...inboxKey(place), tab].join(' '),
    takesFocus: true,
    referenceOf: (row) => ({
      kind: 'screen',
      id: row.id,
      name: nameOf(row),
      path: here + encodeURIComponent(row.id),
    }),
  } satisfies Partial<RowsProps<Row>>
}

export function ActionList(props: Props<DelegationItem>) {
  const t = useText()
  const titleOf = useItemTitle()
  return (
    <List {...rowsOf('actions', props, titleOf)} label={t('delegation.actions')}>
      {(item) => {
        const { Icon, tint } = lookOf(item.kind)
        return (
          <Entry
            icon={<Icon size={14} aria-hidden />}
            tint={tint}
            title={titleOf(item)}
            detail={
              <>
                {item.recovery ? (
                  <span className="text-warning">{t('delegation.resumePending')}</span>
                ) : (
                  nameOf('kind', item.kind)
                )}
                {item.projectName && ` · ${item.projectName}`}
              </>
            }
            time={<time dateTime={item.createdAt}>{formatShortDate(item.createdAt)}</time>}
          />
        )
      }}
    </List>
  )
}

interface DeliveryProps extends Props<DelegationDelivery>, Pick<Inbox, 'hasMore' | 'isLoading' | 'loadMore'> {}

export function DeliveryList({ hasMore, isLoading, loadMore, ...props }: DeliveryProps) {
  const t = useText()
  return (
    <List
      {...rowsOf('deliveries', props, ({ snapshot }) => snapshot.title)}
      label={t('delegation.deliveries')}
      end={
        hasMore && (
          <div className="px-2 pb-3">
            <Button variant="ghost" size="sm" className="w-full" disabled={isLoading} onClick={loadMore}>
              {isLoading && <Spinner />}
              {t('delegation.loadMore')}
            </Button>
          </div>
        )
      }
    >
      {(delivery) => {
        const state = stateOf(delivery)
        const { Icon, tone, ground } = lookOfState(state)
        return (
          <Entry
            icon={<Icon size={14} aria-hidden />}
            tint={`${ground} ${tone}`}
            title={delivery.snapshot.title}
            detail={
              <>
                <span className={tone}>{nameOf('state', state)}</span>
                {phrase(' · ', t('delegation.version', { version: delivery.version }), ' · ', delivery.projectName)}
              </>
            }
            time={<time dateTime={delivery.createdAt}>{formatShortDate(delivery.createdAt)}</time>}
          />
        )
      }}
    </List>
  )
}
