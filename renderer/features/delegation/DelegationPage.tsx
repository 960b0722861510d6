import { startTransition, useState, type KeyboardEvent } from 'react'
import type { DelegationItem } from '../../api/delegation.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { useMediaQuery } from '../../ui/useMediaQuery.ts'
import { ActionDetail } from './components/ActionDetail.tsx'
import { DeliveryDetail } from './components/DeliveryDetail.tsx'
import { InboxHeader } from './components/InboxHeader.tsx'
import { InboxList } from './components/InboxList.tsx'
import { OutcomeLine } from './components/OutcomeLine.tsx'
import { Preferences } from './components/Preferences.tsx'
import { UnsentDraft } from './components/ReplyField.tsx'
import { useCorrections } from './data/corrections.ts'
import { useDecisions } from './data/decisions.ts'
import { useDrafts } from './data/drafts.ts'
import { useInbox } from './data/inbox.ts'
import { inboxKey, usePlace, type Place } from './data/place.ts'
import { useCurrentId, useSelection } from './data/selection.ts'

/** An answer that the cloud keeps and that no agent could go on with, with what it answers. */
interface Kept {
  item: DelegationItem
  answer: string
}

/** The item stays until the work goes on, even if the cloud no longer lists it. */
function withKept(items: DelegationItem[], kept: Kept | null): DelegationItem[] {
  if (!kept) return items
  const pending: DelegationItem = { ...kept.item, recovery: { type: 'answer', answer: kept.answer } }
  return items.some(({ id }) => id === pending.id)
    ? items.map((item) => (item.id === pending.id ? pending : item))
    : [pending, ...items]
}

function DelegationInbox({ place }: { place: Place }) {
  const t = useText()
  const isNarrow = useMediaQuery('(max-width: 1023.98px)')
  const inbox = useInbox(place)
  const selection = useSelection()
  const drafts = useDrafts(place)
  const decisions = useDecisions(selection)
  const corrections = useCorrections()
  const [kept, setKept] = useState<Kept | null>(null)
  /** Does not show any more, until the cloud says what is so. */
  const [decided, setDecided] = useState<{ id: string; readAt: number }>()
  /** The row that gets the focus when the list takes the place of its detail. */
  const [returnTo, setReturnTo] = useState<string>()
  const [isPreferencesOpen, setPreferencesOpen] = useState(false)

  const { tab } = selection
  const items = withKept(inbox.items, kept).filter(({ id }) => id !== decided?.id || decided.readAt !== inbox.readAt)
  const replyTo = (id: string) => drafts.get(drafts.keyOf('actions', id))
  // Nobody loses what they write because somebody else was quicker.
  const action = useCurrentId(items, tab === 'actions' ? selection.id : null, (id) => replyTo(id) !== '')
  const delivery = useCurrentId(inbox.deliveries, tab === 'deliveries' ? selection.id : null)
  const item = items.find(({ id }) => id === action.id)
  const currentId = tab === 'actions' ? action.id : delivery.id

  const showsDetail = isNarrow ? selection.id !== null : currentId !== undefined
  const showsList = !isNarrow || !showsDetail

  const select = (id: string) => {
    setReturnTo(undefined)
    selection.select(tab, id)
  }
  const back = () => {
    setReturnTo(currentId)
    selection.leave()
  }
  const onBack = isNarrow ? back : undefined

  /** The next item takes the place of one that is decided, and on a narrow screen the list. */
  const goOn = (id: string) => {
    const at = items.findIndex((listed) => listed.id === id)
    const next = (items[at + 1] ?? items[at - 1])?.id
    // Together with the address, which changes in a transition too.
    startTransition(() => {
      setDecided({ id, readAt: inbox.readAt })
      action.show(next)
      setReturnTo(next)
      selection.leave(true)
    })
    return 'actions:'
  }

  let detail = null
  if (tab === 'deliveries' && delivery.id)
    detail = (
      <DeliveryDetail
        deliveryId={delivery.id}
        listed={inbox.deliveries}
        onSelect={select}
        {...{ place, drafts, decisions, corrections, onBack }}
      />
    )
  else if (item)
    detail = (
      <ActionDetail
        key={item.id}
        {...{ item, place, drafts, decisions, onBack }}
        goOn={() => goOn(item.id)}
        onKept={(answer) =>
          setKept((before) => (answer !== null ? { item, answer } : before?.item.id === item.id ? null : before))
        }
      />
    )
  else if (inbox.isLoaded && action.id)
    detail = (
      <div className="mx-auto grid max-w-184 gap-5 px-6 py-8">
        <p className="text-center text-muted">{t('delegation.unavailable')}</p>
        {replyTo(action.id) && <UnsentDraft draft={replyTo(action.id)} />}
      </div>
    )

  const preferencesId = 'delegation-preferences'
  return (
    <div className="flex h-full min-h-0 flex-col">
      <InboxHeader
        tab={tab}
        onTab={selection.showTab}
        itemCount={items.length}
        isLoading={inbox.isLoading}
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
          onSaved={() => decisions.say({ signature: selection.signature, success: t('delegation.actionSaved') })}
        />
      )}
      <OutcomeLine
        outcome={decisions.outcome}
        listError={inbox.isLoaded && inbox.error ? safeErrorMessage(inbox.error, t('delegation.requestError')) : ''}
        isLoading={inbox.isLoading}
        onReload={inbox.refresh}
        wsBase={place.wsBase}
      />
      <div className="flex min-h-0 flex-1">
        {showsList && (
          <section
            aria-label={t(`delegation.${tab}`)}
            aria-busy={!inbox.isLoaded}
            className={`min-h-0 overflow-y-auto ${showsDetail ? 'w-78 shrink-0 border-r border-line xl:w-88' : 'flex-1'}`}
          >
            <InboxList
              tab={tab}
              inbox={{ ...inbox, items }}
              currentId={isNarrow ? undefined : currentId}
              namedId={selection.id}
              focusedId={isNarrow ? returnTo : undefined}
              wsBase={place.wsBase}
              onSelect={select}
            />
          </section>
        )}
        {showsDetail && (
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape leads back to the list
          <section
            aria-label={t('delegation.detail')}
            className="min-w-0 flex-1"
            onKeyDown={(event: KeyboardEvent) => {
              if (event.key !== 'Escape' || event.defaultPrevented || !isNarrow) return
              event.preventDefault()
              event.stopPropagation()
              back()
            }}
          >
            {detail}
          </section>
        )}
      </div>
    </div>
  )
}

/** What agents wait for, and what they have delivered: the place in which people decide about their work. */
export default function DelegationPage() {
  const place = usePlace()
  return <DelegationInbox key={inboxKey(place).join('/')} place={place} />
}
