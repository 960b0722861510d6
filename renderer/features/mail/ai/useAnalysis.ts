/*
 * Drives the AI analysis of one thread: ask fetches a preview with its price, run starts the job,
 * and a poll follows it until it ends. Calls started by the user pass through one guard that
 * handles busy state and errors. Whichever way a job arrives, its end is told in one place, and a
 * completed one calls onFound.
 */
import { useRef, useState } from 'react'
import {
  analyzeMailThread,
  deleteMailThreadAnalysis,
  getMailAnalysisJob,
  previewMailThreadAnalysis,
  refreshMailThreadAnalysis,
  type MailAnalysisJob,
  type MailThreadAnalysisPreview,
} from '../../../api/mail-analysis.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { usePoll } from '../data/poll.ts'
import { useMailPlace } from '../place.ts'
import { useWords } from '../view/words.tsx'

const POLL_MS = 1500
export const isLive = (job: MailAnalysisJob | null) => job?.status === 'queued' || job?.status === 'running'

/** What the AI finds in one thread: the price first, then the work. It ends with the reader of its thread. */
export function useAnalysis(threadId: string, onFound: () => void) {
  const t = useText()
  const place = useMailPlace()
  const words = useWords()
  const at = [place.orgSlug, place.wsSlug, threadId] as const
  const [preview, setPreview] = useState<MailThreadAnalysisPreview | null>(null)
  const [job, setJob] = useState<MailAnalysisJob | null>(null)
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const tellProblem = useFailureNews(setError, t('mail.ai.analyzeAction'))
  /** One refresh stays one, also when its answer was lost. */
  const requestId = useRef('')

  const attempt = async (fallback: TextKey, work: () => Promise<void>) => {
    if (isBusy) return
    setBusy(true)
    setError('')
    await work().catch((failure: unknown) => tellProblem(safeErrorMessage(failure, t(fallback))))
    setBusy(false)
  }
  /** Says how a job ended, also when it did so at once. */
  const tellEnd = ({ status }: MailAnalysisJob) => {
    setError(status === 'skippedBudget' ? t('mail.ai.budgetSkipped') : '')
    if (status === 'completed') onFound()
  }
  // Takes over a new job and drops the preview, whose price has been accepted. A job may come back
  // finished already and is then never polled, so its end is told here.
  const follow = (next: MailAnalysisJob) => {
    setJob(next)
    setPreview(null)
    tellEnd(next)
  }
  // Polling is on only while the job is live, which implies there is one; the job! below rests on
  // that.
  usePoll(isLive(job), POLL_MS, async () => {
    try {
      const next = await getMailAnalysisJob(place.orgSlug, place.wsSlug, job!.id)
      // The answer may arrive after the job was removed or replaced. It is stored only if the same
      // job is still there, so an old one does not come back.
      setJob((last) => (last?.id === next.id ? next : last))
      tellEnd(next)
    } catch (failure) {
      // The job is left as it was, so it stays live and a failed poll does not end the polling.
      setError(safeErrorMessage(failure, t('mail.ai.jobError')))
    }
  })
  return {
    preview,
    job,
    isBusy,
    isWorking: isBusy || isLive(job),
    error,
    ask: () => attempt('mail.ai.previewError', async () => setPreview(await previewMailThreadAnalysis(...at))),
    drop: () => setPreview(null),
    run: () => attempt('mail.ai.runError', async () => follow((await analyzeMailThread(...at)).job)),
    refresh: () =>
      attempt('mail.ai.runError', async () => {
        // An id left from a failed try is used again, so the server can tell a repeat from a new
        // request. It is cleared only after an answer, and the next refresh then gets its own.
        requestId.current ||= crypto.randomUUID()
        const { job: next } = await refreshMailThreadAnalysis(...at, requestId.current)
        requestId.current = ''
        follow(next)
      }),
    remove: () =>
      attempt('mail.ai.deleteError', async () => {
        await deleteMailThreadAnalysis(...at)
        // An open preview keeps its price and loses just the stored insight; without a preview it
        // stays null.
        setPreview((last) => last && { ...last, existingInsight: null })
        setJob(null)
        words.setNotice(t('mail.ai.deleted'))
      }),
  }
}

export type Analysis = ReturnType<typeof useAnalysis>
