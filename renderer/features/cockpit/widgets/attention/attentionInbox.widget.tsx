/*
 * Gathers what waits for a person from several sources into one sorted list and shows it at the
 * size the widget has. The data goes through buildAttentionItems and sortAttentionItems, and the
 * result alone decides what is drawn: a state for an empty list, one number at the smallest
 * density, or rows. Two flags in the data tell that the list may be incomplete, and they change
 * both the empty state and the note beside the count.
 */
import { CircleCheck, CloudOff, Inbox } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { useWaiting } from '../../../../ui/approval/answers.ts'
import { List } from '../../../../ui/rows/List.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity, useWidgetWidth } from '../../kit/density.tsx'
import { readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { AttentionRow, heightOfAttentionRow } from './AttentionRow.tsx'
import { ATTENTION_KINDS, buildAttentionItems, INBOX_SORT_MODES, sortAttentionItems } from './items.ts'
import { PartialNote } from './PartialNote.tsx'

/** From here on buttons stand beside the words of a row. */
const WIDE = 420

/** Everything that waits for a person, in one list. */
export default function AttentionInboxWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  const isWide = useWidgetWidth() >= WIDE
  // The proposals pass through useWaiting first, and its result replaces the raw list in what
  // buildAttentionItems reads.
  const agentPendingProposals = useWaiting(data.agentPendingProposals ?? [])
  const sortMode = readConfigOption(config, 'sortMode', INBOX_SORT_MODES, 'urgency')
  const items = sortAttentionItems(buildAttentionItems({ ...data, agentPendingProposals }, actions, now, t), sortMode)
  const { tier2Loading: isLoadingMore = false, areGatesUnknown: isPartlyUnknown = false } = data
  // An empty list is good news only when nothing is loading and nothing is unknown, so those two
  // are asked first. Loading wins when both hold.
  if (!items.length)
    return isLoadingMore ? (
      <WidgetLoadingState label={t('cockpit.widgets.inbox.loading')} />
    ) : isPartlyUnknown ? (
      <WidgetEmptyState icon={CloudOff} tone="danger" title={t('cockpit.widgets.inbox.incomplete')} />
    ) : (
      <WidgetEmptyState
        icon={CircleCheck}
        tone="positive"
        title={t('cockpit.widgets.inbox.empty')}
        hint={t('cockpit.widgets.inbox.emptyHint')}
      />
    )
  if (isXs) {
    // The most urgent item sets the tone: one overdue card among ten proposals gives 3 and so
    // danger. The list can't be empty here, which keeps Math.max from answering -Infinity.
    const urgency = Math.max(...new Set(items.map(({ kind }) => ATTENTION_KINDS[kind].urgency)))
    return (
      <WidgetBigNumber
        icon={Inbox}
        value={items.length}
        label={t('cockpit.widgets.inbox.glance')}
        tone={urgency === 3 ? 'danger' : urgency === 2 ? 'warning' : 'neutral'}
      />
    )
  }
  // The number at the top counts all items, also those that the configured limit cuts off below.
  // Row height and row content must get the same isWide, or the rows would not fit the space laid
  // out for them.
  return (
    <>
      <WidgetEyebrow
        icon={Inbox}
        hue="rose"
        label={t('cockpit.widgets.attentionInbox')}
        meta={items.length}
        trailing={(isLoadingMore || isPartlyUnknown) && <PartialNote isLoading={isLoadingMore} />}
      />
      <div className="-mx-4 -mb-4 min-h-0 flex-1 [--ground:var(--quillon-surface)]">
        <List
          label={t('cockpit.widgets.attentionInbox')}
          // Another width gives rows other heights: the list is laid out anew.
          place={`attentionInbox ${data.wsBase} ${sortMode} ${isWide}`}
          rows={items.slice(0, readWidgetLimit(config, items.length))}
          nameOf={({ title }) => title}
          rowHeight={(item) => heightOfAttentionRow(item, isWide)}
          onOpen={({ onOpen }) => onOpen?.()}
        >
          {(item) => <AttentionRow item={item} now={now} isWide={isWide} />}
        </List>
      </div>
    </>
  )
}
