import { CircleAlert, MessageCircleQuestionMark, ShieldQuestionMark } from 'lucide-react'
import type { Card } from '../../api/cards.ts'
import { useText } from '../../core/i18n.ts'

const LOOKS = {
  blocked: { Icon: CircleAlert, colours: 'bg-error/10 text-error' },
  needs_input: { Icon: MessageCircleQuestionMark, colours: 'bg-warning/10 text-warning' },
  none: { Icon: ShieldQuestionMark, colours: 'bg-warning/10 text-warning' },
}

/** What stands here where nobody wrote words: a reason such as `no_available_agent`, how a run ended, what its report lacked. */
const UNSAID =
  /^[a-z]+(_[a-z]+)+$|Agent run ended with status:|structured (verification evidence|completion contract)\.$|^Report the remaining work explicitly\.$/

/** In one line, for what an agent waits. */
export function CardAttentionPill({ card }: { card: Card }) {
  const t = useText()
  const { cardAttentionState: state, pendingApprovalCount: count, latestAttentionSummary } = card
  if (state === 'none' && count === 0) return null
  const { Icon, colours } = LOOKS[state] ?? LOOKS.none
  const said = latestAttentionSummary && !UNSAID.test(latestAttentionSummary) ? latestAttentionSummary : ''
  const text =
    said || (count > 0 ? t('pipelines.testRun.approvalPendingCount', { count }) : t('dashboard.needsAttention'))
  return (
    <div className={`flex h-6 items-center gap-1.5 rounded-sm px-2 text-xs font-medium ${colours}`}>
      <Icon size={14} aria-hidden className="shrink-0" />
      <span className="truncate">{text}</span>
    </div>
  )
}
