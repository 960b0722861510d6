/*
 * Follows the last mail of a project until it is sent, cancelled or failed. The mail lives in
 * sentStore; an answer of the cloud goes through take, which writes it there, and the new value
 * sets the next timer. When the mail is left, followLeft carries on in its stead and reports a
 * failure as a notification. Undo, retry and calling off ask the cloud first and then go by the
 * item it gives back.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { cancelMailOutboxItem, getMailOutboxItem, retryMailOutboxItem } from '../../../api/mail-drafts.ts'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { text, useText } from '../../../core/i18n.ts'
import { followLeft, isOver, keepWaiting, untilNews } from './following.ts'
import { isWaiting, type MailView, type Sent } from './useMail.ts'

const GONE_MS = 3500

/** What looks after the last mail of each project whose mail was left. */
const followers = new WeakMap<MailView['sentStore'], () => void>()

/** Whoever has left the mail hears at once that theirs did not go out, and finds the way back to it. */
function useNewsElsewhere({ place, sentStore }: MailView) {
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const leave = useEffectEvent(() => {
    const { orgSlug, wsSlug, projectId } = place
    const address = `/o/${orgSlug}/w/${wsSlug}/projects/${encodeURIComponent(projectId)}?view=messages`
    const stop = followLeft(place, sentStore, () =>
      addNotification({
        type: 'error',
        message: `${text('mail.sendFailed')}. ${text('mail.sendFailedHint')}`,
        action: { label: text('forms.open'), onAction: () => void navigate(address) },
      }),
    )
    followers.set(sentStore, stop)
  })
  // A follower still running for this store stops here, because the timers of useSending ask from
  // now on; otherwise both would ask. Leaving starts a new one.
  useEffect(() => {
    followers.get(sentStore)?.()
    return () => leave()
  }, [sentStore])
}

/** Follows the last mail that was sent, until it is away or somebody has to decide. */
export function useSending(view: MailView) {
  const t = useText()
  const { place, words, sent, sentStore } = view
  const setSent = sentStore.set
  const { orgSlug, wsSlug } = place
  const [busy, setBusy] = useState<'undo' | 'retry' | null>(null)
  const item = sent?.item
  useNewsElsewhere(view)

  const take = (next: MailOutboxItem) => {
    keepWaiting(place, next)
    // The store changes only if it still holds this mail, so a late answer can't put an old one
    // back.
    setSent((last) => (last?.item.id === next.id ? { ...last, item: next } : last))
    // Once the mail is known as sent, a further answer stops here and is not announced again.
    if (next.status !== 'sent' || item?.status === 'sent') return
    words.setNotice(t('mail.sent'))
    const { writing } = view
    if (writing?.kind === 'new' && writing.draftId === next.draftId) view.setWriting(null)
    view.refresh()
  }
  const look = useEffectEvent(async (itemId: string) => {
    try {
      take(await getMailOutboxItem(orgSlug, wsSlug, itemId))
    } catch (failure) {
      words.failLook(failure, 'mail.sendError')
      // The same item anew: it is asked for again.
      setSent((last) => last && { ...last })
    }
  })
  // Runs for each new sent object, even with the same status, which keeps the asking going. A mail
  // due in 60 s is looked at after 61 s, one that needs verification after 5 s.
  useEffect(() => {
    if (!sent || isOver(sent.item)) return
    const timer = setTimeout(() => void look(sent.item.id), untilNews(sent.item))
    return () => clearTimeout(timer)
  }, [sent])

  const status = item?.status
  useEffect(() => {
    if (status !== 'sent' && status !== 'cancelled') return
    // Forgets only while the status is still the same, so a new mail that is queued meanwhile
    // stays. The cleanup forgets too, so whoever leaves early doesn't find the old news on coming
    // back. A failed mail is kept.
    const forget = () => setSent((last) => (last?.item.status === status ? null : last))
    const timer = setTimeout(forget, GONE_MS)
    return () => {
      clearTimeout(timer)
      forget()
    }
  }, [status, setSent])

  const canReopen = ({ from }: Sent) => from.kind === 'new' || view.loaded.some(({ id }) => id === from.thread.id)
  const reopenSentDraft = async (last: Sent) => {
    if (!canReopen(last)) return
    await view.afterLeaving(() => {
      setSent(null)
      if (last.from.kind === 'reply') view.setActiveId(last.from.thread.id)
      view.setReaderOpen(true)
      view.setWriting(last.from)
    })
  }
  // One at a time. A failure ends in words, so busy is given back either way.
  const run = async (kind: 'undo' | 'retry', work: () => Promise<void>) => {
    if (busy) return
    setBusy(kind)
    words.clear()
    await work().catch((failure: unknown) => words.fail(failure, 'mail.sendError'))
    setBusy(null)
  }
  return {
    sent,
    busy,
    canReopen: sent !== null && canReopen(sent),
    follow(next: Sent) {
      keepWaiting(place, next.item)
      setSent(next)
      if (!isWaiting(next.item)) words.setNotice(t('mail.sendQueued'))
    },
    undo: () =>
      run('undo', async () => {
        if (!sent) return
        const next = await cancelMailOutboxItem(orgSlug, wsSlug, sent.item.id)
        take(next)
        // The cloud may answer with another status, as when the mail is already out; then take
        // shows that and the draft stays shut.
        if (next.status === 'cancelled') await reopenSentDraft(sent)
      }),
    retry: () =>
      run('retry', async () => {
        if (sent) take(await retryMailOutboxItem(orgSlug, wsSlug, sent.item.id))
      }),
    /** Stops a mail for later, from its draft. */
    async callOff(waiting: MailOutboxItem) {
      // This does without run: a failure goes to the caller, and busy stays as it is.
      const next = await cancelMailOutboxItem(orgSlug, wsSlug, waiting.id)
      keepWaiting(place, next)
      if (item?.id === waiting.id) setSent(null)
    },
    reopen: () => (sent ? reopenSentDraft(sent) : undefined),
    close: () => setSent(null),
  }
}

export type Sending = ReturnType<typeof useSending>
