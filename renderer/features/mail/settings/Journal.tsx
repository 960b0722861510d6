/*
 * Lists recent AI analysis jobs of a workspace and lets a person retry or cancel them. The jobs
 * come through the query cache. An action sends one job to the server and puts the returned job in
 * the old one's place, so the list is right without being fetched again. Load errors appear inside
 * the list with their own retry, while errors of an action go up through `onProblem`.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import {
  cancelMailAnalysisJob,
  listMailAnalysisJobs,
  retryMailAnalysisJob,
  type MailAnalysisJob,
} from '../../../api/mail-analysis.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { FailureText } from '../../../ui/FailureText.tsx'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { useMailPlace } from '../place.ts'

/**
 * The limit sent with the request. It isn't part of the query key, which is fine for a constant
 * but would mix up answers if it came to vary.
 */
const SHOWN = 12
/**
 * A job that was skipped over the budget can be retried just like one that failed.
 */
const canRetry = ({ status }: MailAnalysisJob) => status === 'failed' || status === 'skippedBudget'
/**
 * It builds on `canRetry`, so a failed or skipped job gets both buttons, a queued or running one
 * gets cancel alone, and a job in another status gets neither.
 */
const canCancel = (job: MailAnalysisJob) => canRetry(job) || job.status === 'queued' || job.status === 'running'

/** What the AI did with the mail lately, and what it cost. Give it another `key` to have it look again. */
export function Journal({ onProblem }: { onProblem(problem: string): void }) {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug } = useMailPlace()
  // `act` writes under this same key. Were the two to differ, a retried job would keep its old row
  // until the next fetch.
  const queryKey = ['mail', orgSlug, wsSlug, 'analysis-jobs']
  const { data, error, isFetching, refetch } = useQuery({
    queryKey,
    queryFn: async () => (await listMailAnalysisJobs(orgSlug, wsSlug, { limit: SHOWN })).items,
  })
  // The id of the job being worked on, empty when there is none. The buttons test only whether it
  // is empty, so one action disables the buttons of the whole list.
  const [busyId, setBusyId] = useState('')
  // Retry and cancel take the same arguments and both answer with the job, which is why one
  // function serves them with the call passed in as `work`.
  const act = async ({ id }: MailAnalysisJob, work: typeof retryMailAnalysisJob) => {
    setBusyId(id)
    // An empty text takes away the problem of an earlier attempt before the new one starts.
    onProblem('')
    try {
      const next = await work(orgSlug, wsSlug, id)
      // The row keeps its position, since the job is swapped by id. With nothing in the cache the
      // updater gives undefined, and the query client then leaves the cache alone.
      queries.setQueryData<MailAnalysisJob[]>(queryKey, (all) => all?.map((job) => (job.id === id ? next : job)))
    } catch (failure) {
      // The cached job is untouched on failure, so its row and buttons stay as they were.
      onProblem(safeErrorMessage(failure, t('mail.ai.jobError')))
    }
    setBusyId('')
  }
  return (
    <div aria-live="polite">
      <div className="flex items-center justify-between gap-2">
        <h4 className="font-semibold">{t('mail.ai.journalTitle')}</h4>
        <IconButton
          size="sm"
          icon={<RefreshCw className={isFetching ? 'animate-spin' : ''} />}
          label={t('mail.ai.refreshJournal')}
          disabled={isFetching}
          onClick={() => void refetch()}
        />
      </div>
      {error && <RetryCallout onRetry={refetch}>{safeErrorMessage(error, t('mail.ai.journalError'))}</RetryCallout>}
      {!data && !error && <p className="text-xs text-muted">{t('mail.ai.journalLoading')}</p>}
      {data?.length === 0 && <p className="text-xs text-muted">{t('mail.ai.journalEmpty')}</p>}
      {data?.map((job) => {
        // A job without `chargedCredits` counts as 0 credits. For the source type `local` the
        // number isn't shown at all; a text of its own stands there instead.
        const { id, status, trigger, sourceType, chargedCredits = 0, createdAt, exclusions } = job
        const words = [
          textFor(`mail.ai.jobStatus.${status}`, status),
          textFor(`mail.ai.jobTrigger.${trigger}`, trigger),
          sourceType === 'local' ? t('mail.ai.localCost') : t('mail.ai.actualCost', { count: chargedCredits }),
        ]
        return (
          <div key={id} className="flex flex-wrap items-center gap-x-2 gap-y-1 border-b border-line py-2 last:border-0">
            <div className="min-w-0 flex-1 basis-56">
              <p>{words.join(' · ')}</p>
              <p className="text-xs text-muted">
                {formatDateTime(createdAt)}
                {exclusions.length > 0 && ` · ${t('mail.ai.exclusionCount', { count: exclusions.length })}`}
              </p>
              {status === 'failed' && job.error && <FailureText error={job.error} fallback={t('mail.ai.jobError')} />}
            </div>
            {canRetry(job) && (
              <Button
                variant="ghost"
                size="sm"
                disabled={Boolean(busyId)}
                onClick={() => void act(job, retryMailAnalysisJob)}
              >
                {t('common.retry')}
              </Button>
            )}
            {canCancel(job) && (
              <Button
                variant="ghost"
                size="sm"
                disabled={Boolean(busyId)}
                onClick={() => void act(job, cancelMailAnalysisJob)}
              >
                {t('mail.ai.cancelJob')}
              </Button>
            )}
          </div>
        )
      })}
    </div>
  )
}
