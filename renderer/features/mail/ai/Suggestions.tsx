/*
 * Loads the AI's suggestions for a thread and lets the user accept, reject or rate them. The hook
 * owns the query and the one way to write answers back into its cache; the component gets both
 * from outside and draws what is still pending. Each decision goes to the server first, and the
 * records it returns replace the cached ones, so a settled suggestion leaves the list without a
 * new fetch. One busy marker keeps the actions from overlapping.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CalendarClock, Lightbulb, Plus, SquareKanban, ThumbsDown, ThumbsUp } from 'lucide-react'
import { useState } from 'react'
import {
  listMailThreadSuggestions,
  reviewMailSuggestion,
  reviewMailSuggestions,
  sendMailSuggestionFeedback,
  type MailSuggestion,
  type MailSuggestionDecision,
} from '../../../api/mail-analysis.ts'
import type { MailThread } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { mailKeys } from '../data/keys.ts'
import { isFiledHere } from '../logic/threads.ts'
import { useMailPlace, type MailPlace } from '../place.ts'
import { useWords } from '../view/words.tsx'
import { FOUND } from './AnalysisSection.tsx'

/**
 * Just pending tasks and deadlines pass. Suggestions of another type are neither listed nor
 * counted, and "all" in the bulk actions does not include them.
 */
const isOpen = ({ status, type }: MailSuggestion) => status === 'pending' && (type === 'task' || type === 'deadline')

/** A day is shown as one; what is no date as it came. */
const dayOf = (date: string) =>
  Number.isNaN(Date.parse(date)) ? date : formatDate(date, { day: 'numeric', month: 'long' })

/**
 * Called apart from the component, so its owner can refetch when there may be new suggestions, for
 * instance after an analysis.
 */
export function useSuggestions(place: MailPlace, thread: MailThread) {
  const queries = useQueryClient()
  // Reading and writing share this key. If put used another one, decisions would reach the server
  // but the list would not change.
  const queryKey = mailKeys.thread(place, thread.id, 'suggestions')
  // The empty default covers loading, failure and a disabled query alike, and the section then
  // stays hidden.
  const { data = [], refetch } = useQuery({
    queryKey,
    // Fetching by itself is limited to threads that isFiledHere accepts for this project. A call
    // to refetch is not held back by that flag, so a caller has to mind it.
    queryFn: () => listMailThreadSuggestions(place.orgSlug, place.wsSlug, thread.id),
    enabled: isFiledHere(thread, place.projectId),
  })
  // Pending is filtered anew on each render, so a suggestion disappears as soon as put stores it
  // with another status.
  return {
    pending: data.filter(isOpen),
    refetch,
    // Swaps records by id and keeps the order: with A, B, C cached and a new B put, the list
    // becomes A, new B, C. Records whose id is not cached are ignored rather than added, and if
    // nothing has been loaded yet the cache is left alone.
    put: (changed: readonly MailSuggestion[]) =>
      queries.setQueryData<MailSuggestion[]>(queryKey, (all) =>
        all?.map((suggestion) => changed.find(({ id }) => id === suggestion.id) ?? suggestion),
      ),
  }
}

interface Props {
  thread: MailThread
  suggestions: ReturnType<typeof useSuggestions>
}

/** Cards and deadlines that the AI would make of a thread. Nothing is made until somebody says so. */
export function Suggestions({ thread, suggestions: { pending, put } }: Props) {
  const t = useText()
  const { orgSlug, wsSlug, mayWrite } = useMailPlace()
  const words = useWords()
  const [isUnfolded, setUnfolded] = useState(false)
  // Empty when idle, otherwise the id of the suggestion at work, or 'bulk' for all of them. Any
  // value disables the buttons, while the value itself decides which one shows the spinner.
  const [busy, setBusy] = useState('')
  const problem = useErrorLine(t('mail.suggestionsTitle'))
  // Settling the last suggestion takes the whole section away, which is why success is told
  // through words, whose notice shows elsewhere on the page.
  if (!pending.length) return null

  // The frame around each server call: it refuses a second one while busy, clears the old error
  // and shows a new one. As the failure is caught here, the last line is reached either way and
  // the buttons come back.
  const attempt = async (id: string, fallback: TextKey, work: () => Promise<void>) => {
    if (busy) return
    setBusy(id)
    problem.show(null)
    await work().catch((failure: unknown) => problem.show(safeErrorMessage(failure, t(fallback))))
    setBusy('')
  }
  const review = ({ id }: MailSuggestion, decision: MailSuggestionDecision) =>
    attempt(id, 'mail.suggestionReviewError', async () => {
      // The cache changes only after the server has answered. When the call fails, the suggestion
      // stays pending and can be tried again.
      put([await reviewMailSuggestion(orgSlug, wsSlug, id, decision)])
      words.setNotice(t(decision === 'accepted' ? 'mail.suggestionAccepted' : 'mail.suggestionRejected'))
    })
  const reviewAll = (decision: MailSuggestionDecision) =>
    attempt('bulk', 'mail.suggestionReviewError', async () => {
      // Takes the ids of what is listed: with two pending tasks and one suggestion of another
      // type, two ids are sent.
      const ids = pending.map(({ id }) => id)
      // The answer, not the request, decides what is stored and counted. If three ids go out and
      // two records come back, the notice says two and the third stays in the list.
      const decided = await reviewMailSuggestions(orgSlug, wsSlug, ids, decision)
      put(decided)
      words.setNotice(
        t(decision === 'accepted' ? 'mail.suggestionsAccepted' : 'mail.suggestionsRejected', { count: decided.length }),
      )
    })
  // Rating is no decision: it sends feedback, stores the returned record so the thumb shows as
  // selected, and gives no notice.
  const rate = ({ id }: MailSuggestion, feedback: 'useful' | 'notUseful') =>
    attempt(
      id,
      'mail.suggestionFeedbackError',
      async () => void put([await sendMailSuggestionFeedback(orgSlug, wsSlug, id, feedback)]),
    )
  // The payload is not bound to hold a text as title, so anything else falls back to the thread's
  // subject. The name also goes to the buttons, which would otherwise read alike in each row.
  const nameOf = ({ payload: { title } }: MailSuggestion) => (typeof title === 'string' ? title : thread.subject)
  const thumb = (suggestion: MailSuggestion, feedback: 'useful' | 'notUseful') => (
    <IconButton
      size="sm"
      icon={feedback === 'useful' ? <ThumbsUp /> : <ThumbsDown />}
      label={t(feedback === 'useful' ? 'mail.suggestionUseful' : 'mail.suggestionNotUseful')}
      about={nameOf(suggestion)}
      selected={suggestion.feedback === feedback}
      disabled={Boolean(busy)}
      onClick={() => void rate(suggestion, feedback)}
    />
  )
  return (
    <section aria-label={t('mail.suggestionsTitle')} className={FOUND}>
      <div className="flex min-h-7 items-center gap-2">
        <Lightbulb size={14} aria-hidden className="text-ai" />
        <h3 className="font-semibold">{t('mail.suggestionsTitle')}</h3>
        <span className="flex-1 text-faint tabular-nums">{pending.length}</span>
        <Button variant="ghost" size="sm" aria-expanded={isUnfolded} onClick={() => setUnfolded(!isUnfolded)}>
          {t(isUnfolded ? 'mail.hideSuggestions' : 'mail.reviewSuggestions')}
        </Button>
      </div>
      {isUnfolded && (
        <>
          <div className="flex flex-wrap items-center gap-2 pb-2 pl-5.5">
            <p className="min-w-0 flex-1 basis-48 text-xs text-muted">{t('mail.suggestionsHint')}</p>
            {mayWrite && pending.length > 1 && (
              <>
                <Button variant="ghost" size="sm" disabled={Boolean(busy)} onClick={() => void reviewAll('rejected')}>
                  {t('mail.dismissAllSuggestions')}
                </Button>
                <Button
                  variant="secondary"
                  size="sm"
                  disabled={Boolean(busy)}
                  onClick={() => void reviewAll('accepted')}
                >
                  {busy === 'bulk' && <Spinner />}
                  {t('mail.createAllSuggestions')}
                </Button>
              </>
            )}
          </div>
          {pending.map((suggestion) => {
            const { id, type, payload } = suggestion
            // Like the title, the date is checked before use. A deadline without a text for its
            // date keeps the calendar icon but gets the wording of a task.
            const { dueDate } = payload
            const name = nameOf(suggestion)
            const isDeadline = type === 'deadline'
            const Icon = isDeadline ? CalendarClock : SquareKanban
            return (
              <div key={id} className="flex flex-wrap items-center gap-x-2 gap-y-1 border-t border-ai/16 py-2">
                <Icon size={14} aria-hidden className="shrink-0 text-ai" />
                <div className="min-w-0 flex-1 basis-48">
                  <p className="font-medium wrap-anywhere">{name}</p>
                  <p className="text-xs text-muted">
                    {isDeadline && typeof dueDate === 'string'
                      ? t('mail.suggestedDeadline', { date: dayOf(dueDate) })
                      : t('mail.suggestedTask')}
                  </p>
                </div>
                {mayWrite && (
                  <div className="flex items-center gap-0.5">
                    {thumb(suggestion, 'useful')}
                    {thumb(suggestion, 'notUseful')}
                    <Button
                      variant="ghost"
                      size="sm"
                      about={name}
                      disabled={Boolean(busy)}
                      onClick={() => void review(suggestion, 'rejected')}
                    >
                      {t('mail.dismissSuggestion')}
                    </Button>
                    <Button
                      variant="secondary"
                      size="sm"
                      about={name}
                      disabled={Boolean(busy)}
                      onClick={() => void review(suggestion, 'accepted')}
                    >
                      {busy === id ? <Spinner /> : <Plus size={14} aria-hidden />}
                      {t('mail.createSuggestion')}
                    </Button>
                  </div>
                )}
              </div>
            )
          })}
        </>
      )}
      {problem.message && (
        <p role="alert" className="pt-1 text-error">
          {problem.message}
        </p>
      )}
    </section>
  )
}
