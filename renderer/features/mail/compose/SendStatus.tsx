import { Check, CircleAlert, Clock, Send as SendIcon, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { useStore } from '../../../core/store.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useRefresh } from '../data/threads.ts'
import { useMailPlace } from '../place.ts'
import { retrySend, undoSend, watched } from '../sends/follow.ts'
import { findSend, forgetSend, isPlanned, sends, statusOf, updateSend, type Send } from '../sends/sends.ts'
import { useDraftList } from '../view/drafts.tsx'
import { useOpenThread } from '../view/list.tsx'
import { useMailbox } from '../view/mailbox.tsx'
import { useThreadData } from '../view/threads.tsx'
import { useWords } from '../view/words.tsx'
import { useWriting } from '../view/writing.tsx'

const GONE_MS = 3500
const PATIENCE_MS = 5000

export const formatSendTime = (time: string) =>
  formatDate(new Date(time), { weekday: 'long', day: 'numeric', month: 'long', hour: '2-digit', minute: '2-digit' })

function UndoSendCountdown({ undoUntil, isMissed }: { undoUntil: string | null | undefined; isMissed: boolean }) {
  const t = useText()
  const { preferences } = useMailbox()
  const now = useNow('second')
  const [since] = useState(now)
  const end = Date.parse(undoUntil ?? '')
  if (Number.isNaN(end)) return t('mail.sendQueued')
  // This computer's clock may be ahead of the cloud's.
  const latest = Math.max(end, since + (preferences.data?.undoSendSeconds ?? 0) * 1000)
  // Nobody has said by now what became of it: an answer may also just not come.
  if ((isMissed ? end : latest + PATIENCE_MS) < now) return t('mail.sendNeedsVerification')
  return (
    <>
      <span aria-hidden>{t('mail.sendUndoable', { seconds: Math.max(0, Math.ceil((end - now) / 1000)) })}</span>
      <span className="sr-only">{t('mail.sendUndoableAnnounced')}</span>
    </>
  )
}

function Words({ send }: { send: Send }) {
  const t = useText()
  const { item, isLate, misses } = send
  if (isLate) return t('mail.undoTooLate')
  if (isPlanned(send)) return t('mail.sendScheduled', { date: formatSendTime(item!.scheduledFor!) })
  switch (statusOf(send)) {
    case 'asked':
      return t('mail.sendUnanswered')
    case 'undoable':
      return <UndoSendCountdown undoUntil={item?.undoUntil} isMissed={misses > 0} />
    case 'needsVerification':
      return t('mail.sendNeedsVerification')
    case 'sent':
      // The notice above the list says it.
      return <span aria-hidden>{t('mail.sent')}</span>
    case 'failed':
      return <span className="font-semibold">{t('mail.sendFailed')}</span>
    case 'cancelled':
      return t('mail.sendCancelled')
    default:
      return t('mail.sendQueued')
  }
}

/** Nobody has to do anything about it: it is read at a glance. */
const isRead = (send: Send) => statusOf(send) === 'cancelled' || (statusOf(send) === 'sent' && !send.isLate)

/** Where an undone or a failed mail goes on. */
function useReopen({ key, draftId, answers }: Send) {
  const { loaded } = useThreadData()
  const { setActiveId, setReaderOpen } = useOpenThread()
  const { setWriting, afterLeaving } = useWriting()
  const thread = loaded.find(({ id }) => id === answers?.threadId)
  if (answers && !thread) return null
  return () =>
    afterLeaving(() => {
      updateSend(key, { isClosed: true })
      if (thread) setActiveId(thread.id)
      setReaderOpen(true)
      setWriting(thread ? { kind: 'reply', thread, mode: answers!.mode } : { kind: 'new', draftId })
    })
}

const ICONS = { sent: Check, failed: CircleAlert, needsVerification: CircleAlert, asked: CircleAlert } as const
const TINTS = {
  sent: 'text-success',
  failed: 'text-error',
  needsVerification: 'text-warning',
  asked: 'text-warning',
} as const

/** What becomes of one mail, with a way back while there is one. */
function SendLine({ send }: { send: Send }) {
  const t = useText()
  const words = useWords()
  const refresh = useRefresh(useMailPlace())
  const { draftGone } = useDraftList()
  const { writing, setWriting } = useWriting()
  const reopen = useReopen(send)
  const undoButton = useRef<HTMLButtonElement>(null)
  const [busy, setBusy] = useState<'undo' | 'retry' | null>(null)
  const [showsDetails, setShowsDetails] = useState(false)
  const { key, draftId, answers, subject, item, refusal, isLate } = send
  const status = statusOf(send)
  /** Its composer sends what shows there. */
  const isOpen =
    writing?.kind === 'reply'
      ? writing.thread.id === answers?.threadId && writing.mode === answers.mode
      : writing?.draftId === draftId

  const tellSent = useEffectEvent(() => {
    if (!isLate) words.setNotice(t('mail.sent'))
    setWriting((now) => (now?.kind === 'new' && now.draftId === draftId ? null : now))
    draftGone(draftId)
    refresh()
  })
  useEffect(() => {
    if (status === 'sent') tellSent()
  }, [status])
  const isDone = isRead(send)
  useEffect(() => {
    if (!isDone) return
    const forget = () => {
      const now = findSend(key)
      if (now && isRead(now)) forgetSend(key)
    }
    const timer = setTimeout(forget, GONE_MS)
    return () => {
      clearTimeout(timer)
      forget()
    }
  }, [isDone, key])
  // The button that sent it is gone, and the focus with it: whoever uses keys finds it where they can take that back.
  useEffect(() => {
    const button = undoButton.current
    if (!button || document.activeElement !== document.body) return
    button.focus()
    if (!button.matches(':focus-visible')) button.blur()
  }, [])

  const run = async (kind: 'undo' | 'retry', work: () => Promise<void>) => {
    if (busy) return
    setBusy(kind)
    words.clear()
    await work().catch((failure: unknown) => words.fail(failure, kind === 'undo' ? 'mail.undoError' : 'mail.sendError'))
    setBusy(null)
  }
  const undo = () =>
    run('undo', async () => {
      if (await undoSend(send)) await reopen?.()
    })
  const retry = () =>
    run('retry', async () => {
      if (await retrySend(send)) return
      if (reopen) await reopen()
      else words.setError(t('mail.retryOvertaken'))
    })

  const isLater = isPlanned(send)
  const Icon = isLater ? Clock : (ICONS[status as keyof typeof ICONS] ?? SendIcon)
  const hasFailed = status === 'failed'
  const reason = refusal || item?.lastError
  return (
    <div
      role="status"
      className="pointer-events-auto flex max-w-2xl flex-wrap items-center gap-x-3 gap-y-2 rounded-xl border border-line-strong bg-overlay py-2 pr-2 pl-4 shadow-float"
    >
      <Icon size={16} aria-hidden className={`shrink-0 ${TINTS[status as keyof typeof TINTS] ?? 'text-accent'}`} />
      <div className="min-w-44 flex-1 pr-2">
        <p>
          <Words send={send} />
        </p>
        <p className={`text-xs text-muted ${hasFailed ? '' : 'max-w-96 truncate'}`}>
          {hasFailed ? phrase(subject, ' · ', t('mail.sendFailedHint')) : subject}
        </p>
      </div>
      <div className="ml-auto flex flex-wrap items-center justify-end gap-1">
        {(status === 'queued' || status === 'undoable') && (
          <Button ref={undoButton} variant="secondary" size="sm" disabled={busy === 'undo'} onClick={() => void undo()}>
            {t(busy === 'undo' ? 'common.loading' : 'mail.undoSend')}
          </Button>
        )}
        {hasFailed && (
          <>
            {reason && (
              <Button
                variant="ghost"
                size="sm"
                aria-expanded={showsDetails}
                onClick={() => setShowsDetails(!showsDetails)}
              >
                {t('mail.sendErrorDetails')}
              </Button>
            )}
            {reopen && !isOpen && (
              <Button variant="ghost" size="sm" onClick={() => void reopen()}>
                {t('mail.openFailedDraft')}
              </Button>
            )}
            {!refusal && !isOpen && (
              <Button variant="secondary" size="sm" disabled={busy === 'retry'} onClick={() => void retry()}>
                {busy === 'retry' && <Spinner />}
                {t('common.retry')}
              </Button>
            )}
          </>
        )}
        {(hasFailed || isLater || isLate || status === 'needsVerification') && (
          <IconButton
            size="sm"
            icon={<X />}
            label={t('common.close')}
            onClick={() => (isLate ? forgetSend(key) : updateSend(key, { isClosed: true }))}
          />
        )}
      </div>
      {hasFailed && showsDetails && (
        <p className="basis-full pb-1 font-mono text-3xs wrap-anywhere text-muted select-text">{reason}</p>
      )}
    </div>
  )
}

/** What becomes of the mails that were sent from this project, the newest one below. */
export function SendStatus() {
  const { orgSlug, wsSlug, projectId } = useMailPlace()
  const { writing } = useWriting()
  useEffect(() => {
    watched.add(projectId)
    return () => void watched.delete(projectId)
  }, [projectId])
  const isShown = (send: Send) =>
    send.orgSlug === orgSlug &&
    send.wsSlug === wsSlug &&
    send.projectId === projectId &&
    !send.isClosed &&
    // Its own composer says it.
    !(isPlanned(send) && writing?.kind === 'new' && writing.draftId === send.draftId) &&
    // Until its composer gives up waiting, that speaks of it.
    (send.item !== null || send.refusal !== '' || send.misses > 0)
  const shown = useStore(sends).filter(isShown)
  if (!shown.length) return null
  return (
    <div data-writing={writing !== null || undefined} className="mail-sends">
      {shown.map((send) => (
        <SendLine key={send.key} send={send} />
      ))}
    </div>
  )
}
