/*
 * Renders one waiting item as an entry with icon, detail and time, plus buttons if it can be
 * answered on the spot. AttentionRow chooses the layout and the kind of answer: documents go to
 * DocumentAnswers, proposals to ApprovalButton. The item brings its own callbacks, and approving a
 * document passes through the shared row locks.
 */
import { CalendarClock, CalendarX, Check, FileText, Hourglass, ListTodo, OctagonAlert, Wrench } from 'lucide-react'
import type { LucideIcon } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { ApprovalButton } from '../../../../ui/approval/ApprovalButton.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { Entry } from '../../../../ui/rows/Entry.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { formatAgeShort } from '../../kit/options.ts'
import { decideOn, useRowLocks } from '../../kit/row-locks.ts'
import { ATTENTION_KINDS, type AttentionItem, type AttentionKind } from './items.ts'

/**
 * Typed as a full record, so a new kind won't compile until it has an icon.
 */
const ICONS: Record<AttentionKind, LucideIcon> = {
  blocked_mission: OctagonAlert,
  overdue_card: CalendarX,
  approval: Hourglass,
  document_review: FileText,
  proposal: Wrench,
  due_soon_card: CalendarClock,
  blocked_todo: ListTodo,
}

function DocumentAnswers({ title, onOpen, document }: AttentionItem) {
  const t = useText()
  const decisionOf = useRowLocks()
  // Requires an item with a document; AttentionRow checks that before rendering this.
  const { row, onApprove } = document!
  // Any decision noted for the row counts as busy and swaps the check mark for a spinner.
  const isBusy = decisionOf(row) !== undefined
  return (
    <>
      {onOpen && (
        <Button variant="ghost" size="sm" about={title} onClick={onOpen}>
          {t('cockpit.widgets.inbox.reviewDocument')}
        </Button>
      )}
      {onApprove && (
        <Button
          variant="secondary"
          size="sm"
          about={title}
          aria-busy={isBusy || undefined}
          onClick={() => void decideOn(row, 'approve', onApprove)}
        >
          {isBusy ? <Spinner /> : <Check size={14} aria-hidden />}
          {t('cockpit.widgets.inbox.approve')}
        </Button>
      )}
    </>
  )
}

interface Props {
  item: AttentionItem
  now: number
  /** Its buttons find room beside its words. */
  isWide: boolean
}

/** Whatever waits: what it is, since when, and the answer where it can be given in place. */
export function AttentionRow({ item, now, isWide }: Props) {
  const t = useText()
  const { kind, title, subtitle, ts, dueTs, document, proposal } = item
  const { tint, labelKey } = ATTENTION_KINDS[kind]
  const Icon = ICONS[kind]
  // Documents show a fixed hint in place of their subtitle; empty parts are dropped before
  // joining, so no stray dot remains.
  const detail = [t(labelKey), document ? t('cockpit.widgets.inbox.documentReviewHint') : subtitle]
  // A due date takes precedence over the age. For proposals, any answer other than approve calls
  // onReject.
  return (
    <div className={isWide ? 'flex items-center gap-3' : 'grid gap-1'}>
      <div className="min-w-0 flex-1">
        <Entry
          icon={<Icon size={14} aria-hidden />}
          tint={tint}
          title={title}
          detail={detail.filter(Boolean).join(' · ')}
          time={dueTs ? formatShortDate(new Date(dueTs)) : formatAgeShort(new Date(ts).toISOString(), now)}
        />
      </div>
      {(document ?? proposal) && (
        <div className={`flex shrink-0 items-center gap-1 ${isWide ? '' : 'pl-10'}`}>
          {document && <DocumentAnswers {...item} />}
          {proposal && (
            <ApprovalButton
              proposal={proposal.row}
              onAnswer={(answer) => (answer === 'approve' ? proposal.onApprove : proposal.onReject)()}
            />
          )}
        </div>
      )}
    </div>
  )
}

/**
 * Has to follow the layout above: buttons take a second line when the row is narrow, which makes
 * it 84 instead of 52 high. Wide rows keep 52 with or without buttons.
 */
export const heightOfAttentionRow = ({ document, proposal }: AttentionItem, isWide: boolean) =>
  (document ?? proposal) && !isWide ? 84 : 52
