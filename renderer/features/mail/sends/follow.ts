import {
  cancelMailOutboxItem,
  getMailDraft,
  getMailOutboxItem,
  retryMailOutboxItem,
  sendMailDraft,
} from '../../../api/mail-drafts.ts'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { meaningOf, safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { isSame } from '../../../core/is-same.ts'
import { pause } from '../../../core/pause.ts'
import { personEra } from '../../../core/sign-out.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { addSend, findSend, forgetSend, isOver, isPlanned, updateSend, type Send } from './sends.ts'

/** How long a composer waits for an answer. After that the mail is followed like any other. */
const PATIENCE_MS = 4000
/** A line that was gone for a moment costs nobody the time to take a mail back. */
const QUICK_TRIES = 3
const QUICK_MS = 500
const POLL_MS = 1000
const VERIFY_MS = 5000
const LONGEST_MISS_MS = 30_000
/** The longest that a timer waits. */
const LONGEST_MS = 2 ** 31 - 1

/** The projects whose mail is on the screen: there one reads how a mail ends. */
export const watched = new Set<string>()

function take(key: string, item: MailOutboxItem, isLate = false) {
  const send = findSend(key)
  // Asked every second, the cloud mostly has nothing new.
  if (!send || (!send.misses && !isLate && isSame(send.item, item))) return
  const isEnd = isOver({ ...send, item })
  updateSend(key, {
    item,
    isLate,
    misses: 0,
    ...(isEnd && { isClosed: false }),
    ...(item.status === 'failed' && { isTold: watched.has(send.projectId) }),
  })
}
/** It will never go out. */
const refuse = (send: Send, refusal: string) =>
  updateSend(send.key, { refusal, isClosed: false, isTold: watched.has(send.projectId) })
const miss = ({ key, misses }: Send) => updateSend(key, { misses: misses + 1 })

const hand = ({ orgSlug, wsSlug, draftId, key, scheduledFor }: Send) =>
  sendMailDraft(orgSlug, wsSlug, draftId, key, scheduledFor)

type NewSend = Pick<
  Send,
  'orgSlug' | 'wsSlug' | 'projectId' | 'draftId' | 'revision' | 'subject' | 'answers' | 'scheduledFor'
>

/** Hands a draft to the cloud, which sends it once. Rejects when it is refused at once; later its writer is told. */
export async function sendDraft(draft: NewSend) {
  const send: Send = {
    ...draft,
    key: crypto.randomUUID(),
    item: null,
    refusal: '',
    misses: 0,
    isLate: false,
    isTold: false,
    isClosed: false,
  }
  addSend(send)
  let isAwaited = true
  const ask = async (tries: number): Promise<void> => {
    try {
      take(send.key, await hand(send))
    } catch (failure) {
      if (meaningOf(failure) === 'unanswered') {
        if (tries === 1 || !isAwaited) return miss(send)
        await pause(QUICK_MS)
        return ask(tries - 1)
      }
      if (!isAwaited) return refuse(send, safeErrorMessage(failure, text('mail.sendError')))
      forgetSend(send.key)
      throw failure
    }
  }
  await Promise.race([ask(QUICK_TRIES), pause(PATIENCE_MS)])
  isAwaited = false
  const now = findSend(send.key)
  if (now && !now.item && !now.misses) miss(now)
}

/** None when it is no longer there. */
async function revisionOf({ orgSlug, wsSlug, draftId }: Send) {
  try {
    return (await getMailDraft(orgSlug, wsSlug, draftId)).revision
  } catch (failure) {
    if (meaningOf(failure) === 'gone') return null
    throw failure
  }
}

async function look(send: Send) {
  const { orgSlug, wsSlug, key, item } = send
  if (item) return take(key, await getMailOutboxItem(orgSlug, wsSlug, item.id))
  const revision = await revisionOf(send)
  // While it is on its way nobody can change its draft: it never got there, and the text is another one by now.
  if (revision !== null && revision !== send.revision) refuse(send, text('mail.sendOvertaken'))
  else take(key, await hand(send))
}

function untilNews(send: Send) {
  if (send.misses) return Math.min(POLL_MS * 2 ** (send.misses - 1), LONGEST_MISS_MS)
  if (isPlanned(send)) return Math.min(Date.parse(send.item!.scheduledFor!) - Date.now() + POLL_MS, LONGEST_MS)
  return send.item?.status === 'needsVerification' || !send.item ? VERIFY_MS : POLL_MS
}

const followed = new Set<string>()

/** Asks after a mail until it is known how it ended. Whoever asks for the same again changes nothing. */
export async function followSend({ key }: Send) {
  const era = personEra()
  const name = `${era} ${key}`
  if (followed.has(name)) return
  followed.add(name)
  const next = () => {
    const send = era === personEra() ? findSend(key) : undefined
    return send && !isOver(send) ? send : undefined
  }
  while (next()) {
    // oxlint-disable-next-line no-await-in-loop -- one question after the other
    await pause(untilNews(next()!))
    const send = next()
    if (!send) break
    try {
      // oxlint-disable-next-line no-await-in-loop -- as above
      await look(send)
    } catch (failure) {
      if (meaningOf(failure) === 'unanswered') miss(send)
      // It is no longer this person's to ask after.
      else if (send.item) forgetSend(key)
      else refuse(send, safeErrorMessage(failure, text('mail.sendError')))
    }
  }
  followed.delete(name)
}

const canStop = ({ status }: MailOutboxItem) => status === 'queued' || status === 'undoable'

/** Takes a mail back. False when it had gone out already. */
export async function undoSend({ orgSlug, wsSlug, key, item }: Send): Promise<boolean> {
  const at = [orgSlug, wsSlug, item!.id] as const
  const now = await changeOnce(() => cancelMailOutboxItem(...at), {
    read: () => getMailOutboxItem(...at),
    isDone: (found) => !canStop(found),
  })
  take(key, now, now.status === 'sent' || now.status === 'needsVerification')
  return now.status === 'cancelled'
}

/** Tries again with a mail that did not go out. False when its text is another one by now: somebody has to read it first. */
export async function retrySend(send: Send): Promise<boolean> {
  const { orgSlug, wsSlug, key, item } = send
  if ((await revisionOf(send)) !== send.revision) return false
  const at = [orgSlug, wsSlug, item!.id] as const
  take(
    key,
    await changeOnce(() => retryMailOutboxItem(...at), {
      read: () => getMailOutboxItem(...at),
      isDone: ({ status }) => status !== 'failed',
    }),
  )
  return true
}
