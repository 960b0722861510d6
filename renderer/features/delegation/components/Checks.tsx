import { Check, ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import type { DelegationDelivery } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/date-format.ts'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { verificationOf } from '../logic/deliveries.ts'

const Fold = ({ title, state, children }: { title: string; state?: ReactNode; children: ReactNode }) => (
  <details className="group border-t border-line py-3 text-sm">
    <summary className="flex cursor-default items-center gap-2 rounded-sm font-medium select-none">
      <ChevronRight size={14} aria-hidden className="text-faint transition group-open:rotate-90" />
      <span className="flex-1">{title}</span>
      <span className="flex items-center gap-1 text-xs text-muted">{state}</span>
    </summary>
    <div className="mt-3 grid gap-2 text-muted">{children}</div>
  </details>
)

/** How far the work was checked, where it was done and what it changed. */
export function Verification({ delivery }: { delivery: DelegationDelivery }) {
  const t = useText()
  const { verification, localHostName, filesChanged, diffSummary } = delivery.snapshot
  const status = verificationOf(delivery)
  const changes = diffSummary || filesChanged.join('\n')
  return (
    <Fold
      title={t('delegation.verification')}
      state={
        <>
          {status === 'passed' && <Check size={13} aria-hidden className="text-success" />}
          {t(`delegation.verification.${status}`)}
        </>
      }
    >
      {verification.summary && <MarkdownRenderer content={verification.summary} headingOffset={2} />}
      {localHostName && <p>{t('delegation.localHost', { name: localHostName })}</p>}
      {changes && (
        <>
          <p>{t('delegation.changedFiles', { count: filesChanged.length })}</p>
          <pre className="overflow-x-auto rounded-md border border-line bg-floor px-3 py-2 font-mono text-xs leading-5 select-text">
            {changes}
          </pre>
        </>
      )}
    </Fold>
  )
}

/** What people said of this version. */
export function History({ delivery: { feedback } }: { delivery: DelegationDelivery }) {
  const t = useText()
  return (
    <Fold title={t('delegation.feedbackHistory')} state={feedback.length}>
      <ol className="grid gap-3">
        {feedback.map(({ outcome, note, createdAt }) => (
          <li key={createdAt} className="grid gap-0.5">
            <p className="flex items-baseline justify-between gap-3">
              <span className="font-medium text-ink">{t(`delegation.feedback.${outcome}`)}</span>
              <time dateTime={createdAt} className="text-2xs text-faint">
                {formatDateTime(createdAt, { dateStyle: 'medium', timeStyle: 'short' })}
              </time>
            </p>
            {note && <p className="whitespace-pre-wrap select-text">{note}</p>}
          </li>
        ))}
      </ol>
    </Fold>
  )
}
