/*
 * Renders two folds for a delivery: the result of its verification with the changes made, and the
 * feedback given on it. Both read the delivery alone and keep no state of their own. The
 * verification status decides the wording, the icon and whether the fold starts open, whereas the
 * history shows its entries in the order they arrive.
 */
import { Check, X } from 'lucide-react'
import type { DelegationDelivery } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { verificationOf } from '../logic/deliveries.ts'
import { nameOf } from './looks.ts'

/** How far the work was checked, where it was done and what it changed. What failed is open from the start. */
export function Verification({ delivery }: { delivery: DelegationDelivery }) {
  const t = useText()
  const { verification, localHostName, filesChanged, diffSummary } = delivery.snapshot
  const status = verificationOf(delivery)
  // The summary of the diff is preferred. Without one, the changed files are listed one to a line:
  // a.ts and b.ts give two lines. If both are empty this is an empty string, and the whole block
  // of changes is left out.
  const changes = diffSummary || filesChanged.join('\n')
  // The status becomes part of the text key, so a new status needs a text of its own.
  const said = t(`delegation.verification.${status}`)
  // Failed gets a cross and passed a check mark; another status shows its words without an icon.
  return (
    <Fold
      title={t('delegation.verification')}
      level={3}
      startsOpen={status === 'failed'}
      state={
        status === 'failed' ? (
          <span className="inline-flex items-center gap-1 text-error">
            <X size={12} aria-hidden />
            {said}
          </span>
        ) : (
          <>
            {status === 'passed' && <Check aria-hidden className="text-success" />}
            {said}
          </>
        )
      }
    >
      <div className="grid gap-2 text-muted">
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
      </div>
    </Fold>
  )
}

/** What people said of this version. */
export function History({ delivery: { feedback } }: { delivery: DelegationDelivery }) {
  // Does not handle an empty list itself: it would show a fold with nothing in it. The delivery
  // preview therefore leaves it out when there is no feedback.
  const t = useText()
  return (
    <Fold title={t('delegation.feedbackHistory')} level={3} count={feedback.length}>
      <ol className="grid gap-3 text-muted">
        {feedback.map(({ outcome, note, createdAt }) => (
          <li key={createdAt} className="grid gap-0.5">
            <p className="flex items-baseline justify-between gap-3">
              <span className="font-medium text-ink">{nameOf('feedback', outcome)}</span>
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
