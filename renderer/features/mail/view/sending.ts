import { useEffect, useEffectEvent, useState } from 'react'
import { cancelMailOutboxItem, getMailOutboxItem, retryMailOutboxItem } from '../../../api/mail-drafts.ts'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { useText } from '../../../core/i18n.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import type { MailPlace } from '../place.ts'
import { isWaiting, type MailView, type Sent } from './useMail.ts'

const POLL_MS = 1000
const VERIFY_MS = 5000
const GONE_MS = 3500
/** The longest that a timer waits. */
const LONGEST_MS = 2 ** 31 - 1

const isOver = ({ status }: MailOutboxItem) => status === 'sent' || status === 'failed' || status === 'cancelled'

const keyOf = ({ orgSlug, wsSlug }: MailPlace) => `quillon.draft.mail-sends.${orgSlug}/${wsSlug}` as const
const areItems = (value: unknown): value is MailOutboxItem[] =>
  Array.isArray(value) && value.every((item) => typeof (item as MailOutboxItem | null)?.draftId === 'string')
const waitingSends = (place: MailPlace) =>
  (readLocalDraft('local', keyOf(place), areItems) ?? []).filter((item) => isWaiting(item))

/** The mails for later that were scheduled on this computer: their drafts can't be changed until then. */
function keepWaiting(place: MailPlace, item: MailOutboxItem) {
  const others = waitingSends(place).filter(({ id }) => id !== item.id)
  const all = isWaiting(item) ? [...others, item] : others
  writeLocalDraft('local', keyOf(place), all.length ? all : null)
}
export const waitingSendOf = (place: MailPlace, draftId: string) =>
  waitingSends(place).find((item) => item.draftId === draftId)

/** Follows the last mail that was sent, until it is away or somebody has to decide. */
export function useSending(view: MailView) {
  const t = useText()
  const { place, words, sent, setSent } = view
  const { orgSlug, wsSlug } = place
  const [busy, setBusy] = useState<'undo' | 'retry' | null>(null)
  const item = sent?.item

  const take = (next: MailOutboxItem) => {
    keepWaiting(place, next)
    setSent((last) => (last?.item.id === next.id ? { ...last, item: next } : last))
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
  useEffect(() => {
    if (!sent || isOver(sent.item)) return
    const { id, status, scheduledFor } = sent.item
    const untilDue = isWaiting(sent.item) ? Date.parse(scheduledFor!) - Date.now() : 0
    const wait = untilDue + (status === 'needsVerification' ? VERIFY_MS : POLL_MS)
    const timer = setTimeout(() => void look(id), Math.min(wait, LONGEST_MS))
    return () => clearTimeout(timer)
  }, [sent])

  const status = item?.status
  useEffect(() => {
    if (status !== 'sent' && status !== 'cancelled') return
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
        if (next.status === 'cancelled') await reopenSentDraft(sent)
      }),
    retry: () =>
      run('retry', async () => {
        if (sent) take(await retryMailOutboxItem(orgSlug, wsSlug, sent.item.id))
      }),
    /** Stops a mail for later, from its draft. */
    async callOff(waiting: MailOutboxItem) {
      const next = await cancelMailOutboxItem(orgSlug, wsSlug, waiting.id)
      keepWaiting(place, next)
      if (item?.id === waiting.id) setSent(null)
    },
    reopen: () => (sent ? reopenSentDraft(sent) : undefined),
    close: () => setSent(null),
  }
}

export type Sending = ReturnType<typeof useSending>
