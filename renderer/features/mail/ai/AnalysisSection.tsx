/*
 * Shows one thread's AI analysis, from the price before it runs, through the waiting, to the
 * summary it found. Data and calls come from the analysis object of useAnalysis; the one state
 * held here is which confirmation is open. Running from the preview needs no dialog, since the
 * price stands beside the button, while refreshing and deleting a result go through a shared
 * dialog first.
 */
import { RefreshCw, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useMailPlace } from '../place.ts'
import { isLive, type Analysis } from './useAnalysis.ts'

/**
 * The frame of AI findings, exported because the suggestions section wears it as well.
 */
export const FOUND = 'rounded-xl border border-ai/24 bg-ai/4 p-4'

/** What an analysis costs, how it goes, and what it found. */
export function AnalysisSection({ analysis }: { analysis: Analysis }) {
  const t = useText()
  const { mayWrite } = useMailPlace()
  const { preview, job, isBusy, error } = analysis
  // Holds both whether the dialog is open and what it asks: null means closed.
  const [asked, setAsked] = useState<'refresh' | 'delete' | null>(null)
  // Nothing has been asked for yet, so the section takes no room. The check comes after the hooks,
  // which must run on each render.
  if (!preview && !job && !error) return null
  const insight = preview?.existingInsight
  // The result of a job goes before the stored insight, as it is the newer of the two when both
  // are there.
  const result = job?.result ?? insight
  // Ends in the result itself, so the markup below can read its summary without a further null
  // check. A job that is queued with no preview gives a falsy value, and the title then offers an
  // analysis; a preview with a stored insight shows that insight above the price.
  const hasResult = (job?.status === 'completed' || insight) && result
  // False as well when there is no preview. The refresh dialog therefore tests for the preview
  // too, and names a price only when there is one and the source is not local.
  const isLocal = preview?.sourceType === 'local'
  // Preview and job both carry exclusions. The preview's win while it is open; after a run the
  // preview is gone and the job's take over.
  const exclusions = preview?.exclusions ?? job?.exclusions ?? []
  // Also false while the dialog is closed, so a closed dialog holds the refresh wording.
  const isDeletion = asked === 'delete'
  return (
    <section aria-label={t('mail.ai.title')} className={FOUND}>
      <div className="flex min-h-7 flex-wrap items-center gap-2">
        <span className="text-ai">{isLive(job) ? <Spinner /> : <Sparkles size={14} aria-hidden />}</span>
        <h3 className="flex-1 font-semibold">{t(hasResult ? 'mail.ai.title' : 'mail.ai.analyzeAction')}</h3>
        {hasResult && mayWrite && (
          <>
            <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => setAsked('refresh')}>
              <RefreshCw size={14} aria-hidden />
              {t('mail.ai.refreshResult')}
            </Button>
            <Button variant="ghost" size="sm" disabled={isBusy} onClick={() => setAsked('delete')}>
              {t('mail.ai.deleteResult')}
            </Button>
          </>
        )}
      </div>
      <div className="mt-1 grid gap-2 pl-5.5">
        {job?.status === 'queued' && <p role="status">{t('mail.ai.analysisQueued')}</p>}
        {job?.status === 'running' && <p role="status">{t('mail.ai.analysisRunning')}</p>}
        {hasResult && (
          <>
            {insight?.isStale && <p className="text-warning">{t('mail.ai.staleResult')}</p>}
            <p className="leading-5.5 wrap-anywhere whitespace-pre-wrap select-text">{result.summary}</p>
            {result.followUpNeeded && <p className="font-medium text-warning">{t('mail.ai.followUpNeeded')}</p>}
          </>
        )}
        {exclusions.length > 0 && <p className="text-xs text-muted">{t('mail.ai.attachmentsExcluded')}</p>}
        {preview && (
          <div className="flex flex-wrap items-center gap-2">
            <p className="min-w-0 flex-1 text-muted">
              {isLocal ? t('mail.ai.localCost') : t('mail.ai.maximumCost', { count: preview.maximumCredits })}
            </p>
            <Button variant="ghost" size="sm" onClick={analysis.drop}>
              {t('common.cancel')}
            </Button>
            <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => void analysis.run()}>
              {isBusy && <Spinner />}
              {t('mail.ai.confirmAnalysis')}
            </Button>
          </div>
        )}
        {job?.status === 'failed' && (
          <div role="alert">
            <FailureText error={job.error ?? null} fallback={t('mail.ai.jobError')} />
          </div>
        )}
        {error && (
          <p role="alert" className="text-error">
            {error}
          </p>
        )}
      </div>
      <ConfirmDialog
        isOpen={asked !== null}
        danger={isDeletion}
        title={t(isDeletion ? 'mail.ai.deleteConfirmTitle' : 'mail.ai.refreshConfirmTitle')}
        message={
          isDeletion
            ? t('mail.ai.deleteConfirmMessage')
            : preview && !isLocal
              ? t('mail.ai.refreshConfirmCost', { count: preview.maximumCredits })
              : t('mail.ai.refreshConfirmMessage')
        }
        confirmLabel={t(isDeletion ? 'mail.ai.deleteResult' : 'mail.ai.refreshResult')}
        onConfirm={() => {
          // The dialog closes before the work starts. Progress and failures then show in the
          // section itself, whose buttons are disabled through isBusy.
          setAsked(null)
          void (isDeletion ? analysis.remove() : analysis.refresh())
        }}
        onCancel={() => setAsked(null)}
      />
    </section>
  )
}
