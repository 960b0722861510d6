import { CloudOff } from 'lucide-react'
import type { DelegationDelivery, DelegationItem } from '../../../api/delegation.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Inbox } from '../data/inbox.ts'
import type { Tab } from '../data/selection.ts'
import { DeliveryStateBadge } from './DeliveryStateBadge.tsx'
import { InboxRow } from './InboxRow.tsx'
import { useItemTitle } from './item-header.tsx'
import { lookOf } from './looks.ts'

interface RowProps {
  path: string
  isCurrent: boolean
  isNamed: boolean
  takesFocus: boolean
  onSelect(): void
}

function ActionRow({ item, ...row }: RowProps & { item: DelegationItem }) {
  const t = useText()
  const titleOf = useItemTitle()
  const { Icon, tint } = lookOf(item.kind)
  return (
    <InboxRow
      {...row}
      id={item.id}
      icon={
        <span className={`mt-0.5 grid size-7 shrink-0 place-items-center rounded-md ${tint}`}>
          <Icon size={14} aria-hidden />
        </span>
      }
      overline={t(`delegation.kind.${item.kind}`)}
      time={item.createdAt}
      title={titleOf(item)}
      project={item.projectName}
      state={
        item.recovery && <span className="shrink-0 font-medium text-warning">{t('delegation.resumePending')}</span>
      }
    />
  )
}

function DeliveryRow({ delivery, ...row }: RowProps & { delivery: DelegationDelivery }) {
  const t = useText()
  return (
    <InboxRow
      {...row}
      id={delivery.id}
      icon={null}
      overline={t('delegation.version', { version: delivery.version })}
      time={delivery.createdAt}
      title={delivery.snapshot.title}
      project={delivery.projectName}
      state={<DeliveryStateBadge delivery={delivery} />}
    />
  )
}

function LoadingRows() {
  const t = useText()
  return (
    <div className="grid gap-4 p-3">
      <span className="sr-only">{t('delegation.loading')}</span>
      {['one', 'two', 'three'].map((row) => (
        <div key={row} className="flex gap-3">
          <Skeleton className="size-7 rounded-md" />
          <div className="grid flex-1 gap-2">
            <Skeleton className="h-3 w-1/3" />
            <Skeleton className="h-4 w-full" />
            <Skeleton className="h-3 w-1/2" />
          </div>
        </div>
      ))}
    </div>
  )
}

interface Props {
  tab: Tab
  inbox: Inbox
  currentId: string | undefined
  /** The one that the address names. */
  namedId: string | null
  /** The row at which the person goes on. */
  focusedId: string | undefined
  wsBase: string
  onSelect(id: string): void
}

export function InboxList({ tab, inbox, currentId, namedId, focusedId, wsBase, onSelect }: Props) {
  const t = useText()
  const { items, deliveries, isLoaded, isLoading, hasMore, loadMore, refresh } = inbox
  if (!isLoaded && isLoading) return <LoadingRows />
  if (!isLoaded)
    return (
      <EmptyState
        className="m-4"
        icon={<CloudOff size={20} strokeWidth={1.75} aria-hidden />}
        title={t('delegation.loadFailed')}
        description={inbox.error && safeErrorMessage(inbox.error, t('delegation.requestError'))}
        action={
          <Button variant="secondary" size="sm" onClick={refresh}>
            {t('delegation.retry')}
          </Button>
        }
      />
    )
  const isActions = tab === 'actions'
  const here = `${wsBase}/delegation${isActions ? '?item=' : '?tab=deliveries&delivery='}`
  const row = ({ id }: { id: string }): RowProps => ({
    path: here + encodeURIComponent(id),
    isCurrent: id === currentId,
    isNamed: id === namedId,
    takesFocus: id === focusedId,
    onSelect: () => onSelect(id),
  })
  if (!(isActions ? items : deliveries).length)
    return (
      <EmptyState
        className="m-4"
        title={t(isActions ? 'delegation.emptyActions' : 'delegation.emptyDeliveries')}
        description={t(isActions ? 'delegation.emptyActionsHint' : 'delegation.emptyDeliveriesHint')}
        action={
          <ButtonLink to={wsBase} variant="secondary" size="sm">
            {t('delegation.backToProjects')}
          </ButtonLink>
        }
      />
    )
  return (
    <>
      <ul className="grid gap-0.5 p-2">
        {isActions
          ? items.map((item) => <ActionRow item={item} {...row(item)} key={item.id} />)
          : deliveries.map((delivery) => <DeliveryRow delivery={delivery} {...row(delivery)} key={delivery.id} />)}
      </ul>
      {!isActions && hasMore && (
        <div className="px-2 pb-3">
          <Button variant="ghost" size="sm" className="w-full" disabled={isLoading} onClick={loadMore}>
            {isLoading && <Spinner />}
            {t('delegation.loadMore')}
          </Button>
        </div>
      )}
    </>
  )
}
