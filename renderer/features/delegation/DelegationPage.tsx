/*
 * Puts together the inbox in which people answer agents and judge deliveries. The address holds
 * the tab and the selected id, and from these and the loaded lists DelegationInbox works out which
 * entry is current, its detail and whether list and detail fit side by side. Drafts, corrections
 * and decisions are held here, above the details, so they survive when a detail is replaced. After
 * a decision goOn picks the next item and changes selection and address together.
 */
import { startTransition, useRef, useState, type KeyboardEvent } from 'react'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { ButtonLink } from '../../ui/ButtonLink.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { SplitView } from '../../ui/layout/SplitView.tsx'
import { keyboardRow } from '../../ui/rows/focus.ts'
import { useMediaQuery } from '../../ui/behaviour/useMediaQuery.ts'
import { useWidth } from '../../ui/behaviour/useWidth.ts'
import { ActionDetail } from './components/ActionDetail.tsx'
import { DeliveryDetail } from './components/DeliveryDetail.tsx'
import { InboxHeader } from './components/InboxHeader.tsx'
import { ActionList, DeliveryList } from './components/InboxList.tsx'
import { ListError, OutcomeLine } from './components/OutcomeLine.tsx'
import { Preferences } from './components/Preferences.tsx'
import { UnsentDraft } from './components/ReplyField.tsx'
import { useCorrections } from './data/corrections.ts'
import { useDecisions } from './data/decisions.ts'
import { useDelegationDrafts } from './data/drafts.ts'
import { useInbox } from './data/inbox.ts'
import { useItems } from './data/items.ts'
import { inboxKey, usePlace, type Place } from './data/place.ts'
import { useCurrentId, useSelection } from './data/selection.ts'

/** Below it the list and what it opens take turns. */
const LEAST_SPLIT = 640

function DelegationInbox({ place }: { place: Place }) {
  const t = useText()
  // Measured on the page's own root and not the window, so 600 pixels beside a chat are narrow on
  // a large screen too. A width of 0 isn't taken as narrow.
  const [page, width] = useWidth<HTMLDivElement>()
  // Also beside an open chat.
  const isNarrow = useMediaQuery('(max-width: 1023.98px)') || (width > 0 && width < LEAST_SPLIT)
  const inbox = useInbox(place)
  const selection = useSelection()
  const drafts = useDelegationDrafts(place)
  const corrections = useCorrections()
  // Used in place of inbox.items everywhere below, since keep and remove act on it when an item is
  // answered.
  const { items, keep, remove } = useItems(inbox)
  const [isPreferencesOpen, setPreferencesOpen] = useState(false)
  /** The row on which somebody pressed Enter, to go on in what it opens. */
  const [entry, setEntry] = useState<{ id: string }>()
  const list = useRef<HTMLDivElement>(null)

  const { tab } = selection
  const isActions = tab === 'actions'
  // An empty string means that nothing has been written for this item.
  const replyTo = (id: string) => drafts.get(drafts.keyOf('actions', id))
  // Nobody loses what they write because somebody else was quicker.
  const action = useCurrentId(items, isActions ? selection.id : null, (id) => replyTo(id) !== '')
  // The tab that isn't shown gets null, because the id in the address belongs to the other list.
  const delivery = useCurrentId(inbox.deliveries, isActions ? null : selection.id)
  // Can be undefined although action.id is set: an item that has gone stays current while it has a
  // draft. The last branch for the detail covers that.
  const item = items.find(({ id }) => id === action.id)
  const currentId = isActions ? action.id : delivery.id
  // Outcomes go by tab and entry, for example "actions:b". goOn returns a key of the same form, so
  // the two must change together.
  const decisions = useDecisions(`${tab}:${currentId ?? ''}`)

  const select = (id: string) => selection.select(tab, id)
  const open = ({ id }: { id: string }, how: 'by key' | 'by click') => {
    // A new object each time, so that Enter on the same row again counts as a new arrival. A click
    // clears it.
    setEntry(how === 'by key' ? { id } : undefined)
    select(id)
  }
  const back = () => selection.leave()
  // The entry is passed on only while its row is still the current one, so a detail that came up
  // otherwise doesn't take it for its own. A way back exists only where the detail covers the
  // list.
  const arrival = {
    entry: entry?.id === currentId ? entry : undefined,
    onBack: isNarrow ? back : undefined,
    goToList: () => keyboardRow(list.current)?.focus({ preventScroll: true }),
  }

  /** The next item takes the place of one that is decided, and on a narrow screen the list. */
  const goOn = (id: string) => {
    // With a, b and c listed, deciding b leads to c and deciding c back to b. The only item leaves
    // undefined. An id that isn't listed gives -1, and so the first item.
    const at = items.findIndex((listed) => listed.id === id)
    const next = (items[at + 1] ?? items[at - 1])?.id
    // Together with the address, which changes in a transition too.
    startTransition(() => {
      // Entry is cleared because nobody pressed Enter on the next row.
      setEntry(undefined)
      action.show(next)
      selection.leave(true)
    })
    // The key of the item that comes up next, in the form that useDecisions gets above, with an
    // empty id when none is left.
    return `actions:${next ?? ''}`
  }

  // At most one detail is chosen. ActionDetail is keyed by item and starts afresh for each;
  // DeliveryDetail has no key and stays mounted from one delivery to the next. An item counts as
  // unavailable only once the inbox has loaded, as until then it may still come.
  let detail = null
  if (!isActions && delivery.id)
    detail = (
      <DeliveryDetail
        deliveryId={delivery.id}
        listed={inbox.deliveries}
        onSelect={select}
        place={place}
        drafts={drafts}
        decisions={decisions}
        corrections={corrections}
        arrival={arrival}
      />
    )
  else if (item)
    detail = (
      <ActionDetail
        key={item.id}
        item={item}
        place={place}
        drafts={drafts}
        decisions={decisions}
        arrival={arrival}
        goOn={() => goOn(item.id)}
        onDecided={() => remove(item.id)}
        onKept={(answer) => keep(item, answer)}
      />
    )
  else if (inbox.isLoaded && action.id)
    detail = (
      <div className="mx-auto grid max-w-184 gap-5 px-6 py-8">
        <p className="text-center text-muted">{t('delegation.unavailable')}</p>
        {replyTo(action.id) && <UnsentDraft draft={replyTo(action.id)} />}
      </div>
    )

  const rows = { place, currentId, onOpen: open }
  const { isLoading, hasMore, loadMore } = inbox
  const error = inbox.error && safeErrorMessage(inbox.error, t('delegation.requestError'))
  const outcome = <OutcomeLine outcome={decisions.outcome} wsBase={place.wsBase} />
  // On a wide screen the current entry is shown beside the list even if the address names none. On
  // a narrow one that would hide the list unasked, so there the address must name an entry.
  const isDetailOpen = detail !== null && (!isNarrow || selection.id !== null)

  const failed = <PaneFailed title={t('delegation.loadFailed')} description={error} onRetry={inbox.refresh} />
  let listed = isActions ? (
    <ActionList {...rows} rows={items} />
  ) : (
    <DeliveryList {...rows} hasMore={hasMore} isLoading={isLoading} loadMore={loadMore} rows={inbox.deliveries} />
  )
  // Before the first load only the list's side waits or reports failure, so a detail that is
  // already known can be shown beside it.
  if (!inbox.isLoaded) listed = isLoading ? <PaneLoading label={t('delegation.loading')} /> : failed

  let content
  // Failure takes the whole page only if no detail is open. The empty state keeps the outcome
  // line, since deciding the last item leads here and its result should still be seen. An open
  // detail prevents both, so an unsent draft stays visible when the list is empty.
  if (!inbox.isLoaded && !isLoading && !isDetailOpen) content = failed
  else if (inbox.isLoaded && !isDetailOpen && !(isActions ? items : inbox.deliveries).length)
    content = (
      <>
        {outcome}
        <PaneEmpty
          title={t(isActions ? 'delegation.emptyActions' : 'delegation.emptyDeliveries')}
          description={t(isActions ? 'delegation.emptyActionsHint' : 'delegation.emptyDeliveriesHint')}
          action={
            <ButtonLink to={place.wsBase} variant="secondary" size="sm">
              {t('delegation.backToProjects')}
            </ButtonLink>
          }
        />
      </>
    )
  else
    content = (
      <SplitView
        isNarrow={isNarrow}
        isDetailOpen={isDetailOpen}
        listLabel={t(`delegation.${tab}`)}
        detailLabel={t('delegation.detail')}
        list={
          <>
            {isNarrow && outcome}
            <div ref={list} aria-busy={!inbox.isLoaded} className="min-h-0 flex-1">
              {listed}
            </div>
            {inbox.isLoaded && error && <ListError error={error} isLoading={isLoading} onReload={inbox.refresh} />}
          </>
        }
      >
        {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- Escape leads back to the list */}
        <div
          className="flex min-h-0 flex-1 flex-col"
          onKeyDown={(event: KeyboardEvent) => {
            // Leaves Escape alone if something inside has already handled it, or if the list is
            // visible anyway. Once used, it is stopped so that handlers further out don't act on
            // it too.
            if (event.key !== 'Escape' || event.defaultPrevented || !isNarrow) return
            event.preventDefault()
            event.stopPropagation()
            back()
          }}
        >
          {outcome}
          {detail}
        </div>
      </SplitView>
    )

  // Shared by the header and the panel it opens, so that both refer to the same element.
  const preferencesId = 'delegation-preferences'
  return (
    <div ref={page} className="flex h-full min-h-0 flex-col">
      <InboxHeader
        tab={tab}
        onTab={selection.showTab}
        itemCount={items.length}
        isLoading={isLoading}
        onRefresh={inbox.refresh}
        preferencesId={preferencesId}
        isPreferencesOpen={isPreferencesOpen}
        onPreferences={() => setPreferencesOpen(!isPreferencesOpen)}
      />
      {isPreferencesOpen && (
        <Preferences
          id={preferencesId}
          place={place}
          onClose={() => setPreferencesOpen(false)}
          onSaved={() => decisions.say({ success: t('delegation.actionSaved') })}
        />
      )}
      {content}
    </div>
  )
}

/** What agents wait for, and what they have delivered: the place in which people decide about their work. */
export default function DelegationPage() {
  const place = usePlace()
  // Another place gives another key and mounts a new inbox, so an open entry or preferences panel
  // doesn't carry over to the next workspace.
  return <DelegationInbox key={inboxKey(place).join('/')} place={place} />
}
