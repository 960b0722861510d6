/*
 * Offers to file a sender's mail into the project by itself, and follows the run over older mail
 * once that is switched on. The offer, the chosen sender, conflicts and progress live in the
 * autoLink object; the components here hold no state and call back into it. Before activation the
 * card shows the choices and a count of matching mail, and afterwards a progress bar with a way to
 * stop.
 */
import { FolderSync, X } from 'lucide-react'
import type { MailRuleBackfill } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { isRunning, type AutoLink } from './useAutoLink.ts'

/**
 * Wording for the two ends that are not failures. A status missing here is worded as a failure
 * once the run is over.
 */
const ENDS = { completed: 'mail.autoLink.backfillCompleted', cancelled: 'mail.autoLink.backfillCancelled' } as const

function Progress({ backfill, onStop }: { backfill: MailRuleBackfill; onStop(): void }) {
  const t = useText()
  const { status, phase, linkedCount, alreadyLinkedCount, skippedConflictCount, matchedCount } = backfill
  const isLive = isRunning(backfill)
  // Mail that was linked, was linked already or was skipped for a conflict all counts as handled.
  // With 30, 10 and 5 of them, done is 45.
  const done = Math.max(0, linkedCount + alreadyLinkedCount + skippedConflictCount)
  // Never less than done, so the bar cannot pass its end, and never less than 1, so the division
  // below is sound. With done 45 and 60 matched the bar stands at 75%; with 12 done and 10 matched
  // the total becomes 12 and it stands at 100%; with nothing matched it is 0 of 1.
  const total = Math.max(done, matchedCount, 1)
  // The numbers are used for the bar only in the linking phase. In other phases aria-valuenow is
  // left out, which marks the progress as indeterminate, and a pulsing bar of fixed width is
  // drawn.
  const isKnown = phase === 'linking'
  // The cast lets a status that is no key of ENDS be looked up; it gives undefined and falls to
  // the failure text. A running status ends up there too, which does no harm, as this text is read
  // only when the run is no longer live.
  const end = ENDS[status as keyof typeof ENDS] ?? 'mail.autoLink.backfillFailed'
  return (
    <div className="mt-3 grid gap-2" aria-live="polite">
      <div className="flex flex-wrap items-center gap-2">
        <p className="min-w-0 flex-1 text-xs">
          {t(isLive ? 'mail.autoLink.backfillRunning' : end, { count: linkedCount })}
        </p>
        {isLive && (
          <Button variant="ghost" size="sm" onClick={onStop}>
            {t('mail.autoLink.stopBackfill')}
          </Button>
        )}
      </div>
      {isLive && (
        <div
          role="progressbar"
          aria-label={t('mail.autoLink.backfillProgress')}
          aria-valuemin={0}
          aria-valuemax={total}
          aria-valuenow={isKnown ? done : undefined}
          className="h-1 overflow-hidden rounded-full bg-press"
        >
          <div
            className={`h-full rounded-full bg-accent transition-[width] ${isKnown ? '' : 'animate-pulse'}`}
            style={{ width: isKnown ? `${(done / total) * 100}%` : '35%' }}
          />
        </div>
      )}
    </div>
  )
}

/** Asks whether a sender's mail may file itself from now on. */
export function SenderAutoLinkSuggestion({ autoLink }: { autoLink: AutoLink }) {
  // isActive splits the card in two. While it is false there are the sender, the history checkbox,
  // any conflict and the activate button; once true these go, and the progress of the backfill may
  // show. An error can appear in either state, and the cross dismisses the card in both.
  const t = useText()
  // A conflict holds the text put in as the project of the warning. As long as there is one,
  // activation stays disabled, though another sender can still be chosen.
  const { offer, isActive, conflict, backfill, isActivating, error } = autoLink
  // No offer, no card: this is the state before a thread was filed.
  if (!offer) return null
  // The sender picker shows only with two or more candidates; with one, the address in the hint is
  // enough. The count in known appears only when the history is to be included, and an incomplete
  // count gets an addition that says so.
  const { candidates, senderEmail, includesHistory, known } = offer
  return (
    <section aria-label={t('mail.autoLink.title')} className="rounded-xl border border-accent/24 bg-accent/6 p-4">
      <div className="flex items-start gap-2.5">
        <FolderSync size={16} aria-hidden className="mt-0.5 shrink-0 text-accent" />
        <div className="min-w-0 flex-1">
          <h3 className="font-semibold">{t(isActive ? 'mail.autoLink.activeTitle' : 'mail.autoLink.title')}</h3>
          <p className="text-xs wrap-anywhere text-muted">
            {t(isActive ? 'mail.autoLink.activeHint' : 'mail.autoLink.hint', { email: senderEmail })}
          </p>
          {!isActive && conflict && (
            <p role="status" className="mt-1 text-xs text-warning">
              {t('mail.autoLink.conflict', { project: conflict })}
            </p>
          )}
          {!isActive && (
            <div className="mt-3 flex flex-wrap items-end gap-x-3 gap-y-2">
              {candidates.length > 1 && (
                <SelectField
                  className="w-64 max-w-full"
                  label={t('mail.autoLink.sender')}
                  value={senderEmail}
                  options={candidates.map(({ name, email }) => ({
                    value: email,
                    label: name ? `${name} · ${email}` : email,
                  }))}
                  onChange={autoLink.chooseSender}
                  triggerClassName="quillon-input quillon-input-compact"
                />
              )}
              <label className="flex min-h-8 items-center gap-2 text-xs">
                <Checkbox
                  checked={includesHistory}
                  onChange={autoLink.includeHistory}
                  ariaLabel={t('mail.autoLink.includeHistory')}
                />
                {t('mail.autoLink.includeHistory')}
              </label>
              <div className="ml-auto flex gap-2">
                <Button variant="ghost" size="sm" onClick={autoLink.dismiss}>
                  {t('mail.autoLink.notNow')}
                </Button>
                <Button
                  variant="secondary"
                  size="sm"
                  disabled={isActivating || Boolean(conflict)}
                  onClick={() => void autoLink.activate()}
                >
                  {isActivating && <Spinner />}
                  {t('mail.autoLink.activate')}
                </Button>
              </div>
            </div>
          )}
          {!isActive && includesHistory && known && (
            <p role="status" className="mt-2 text-xs text-muted">
              {t('mail.autoLink.previewCount', { count: known.count })}
              {!known.isComplete && ` · ${t('mail.autoLink.previewIncomplete')}`}
            </p>
          )}
          {isActive && backfill && <Progress backfill={backfill} onStop={() => void autoLink.stop()} />}
          {error && (
            <p role="alert" className="mt-2 text-xs text-error">
              {error}
            </p>
          )}
        </div>
        <IconButton size="sm" icon={<X />} label={t('mail.autoLink.dismiss')} onClick={autoLink.dismiss} />
      </div>
    </section>
  )
}
