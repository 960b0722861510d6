/*
 * Shows the decision of a gate as one line with icon and colour. The outcome's kind picks the look
 * from LOOKS and the words from a matching table, so a new kind needs an entry in both.
 */
import { Clock, Timer, UserRoundCheck, UserRoundX } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { GateOutcome } from './step-results.ts'

const LOOKS = {
  waiting: { Icon: Clock, look: 'text-warning' },
  approved: { Icon: UserRoundCheck, look: 'text-success' },
  rejected: { Icon: UserRoundX, look: 'text-error' },
  auto: { Icon: Timer, look: 'text-warning' },
}

/** How a gate was decided. Without a word of that nobody did. */
export function GateState({ outcome, isRunning }: { outcome: GateOutcome | undefined; isRunning: boolean }) {
  const t = useText()
  if (!outcome && !isRunning) return <p className="text-muted">{t('pipelines.testRun.noDecision')}</p>
  // Without an outcome the gate is still running here, because the other case has returned above.
  const kind = outcome?.kind ?? 'waiting'
  const { Icon, look } = LOOKS[kind]
  // Functions, so that only the chosen text is translated. The waiting entry asks again for
  // isRunning, since an outcome of that kind can outlast the run. An automatic approval without
  // seconds is told as 10, while 0 stays 0.
  const words = {
    waiting: () => t(isRunning ? 'pipelines.testRun.awaitsDecision' : 'pipelines.testRun.noDecision'),
    approved: () => t('pipelines.testRun.manualApproved'),
    rejected: () => t('pipelines.testRun.manualRejected'),
    auto: () => t('pipelines.testRun.autoApprovedAfter', { count: outcome?.seconds ?? 10 }),
  }
  return (
    <p className={`flex items-center gap-1.5 ${look}`}>
      <Icon size={14} aria-hidden className="shrink-0" />
      {words[kind]()}
    </p>
  )
}
