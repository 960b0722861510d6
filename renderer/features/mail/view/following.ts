import { getMailOutboxItem } from '../../../api/mail-drafts.ts'
import type { MailOutboxItem } from '../../../api/mail-records.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { personEra } from '../../../core/sign-out.ts'
import type { Store } from '../../../core/store.ts'
import type { MailPlace } from '../place.ts'
import { isWaiting, type Sent } from './useMail.ts'

const POLL_MS = 1000
const VERIFY_MS = 5000
/** Where nobody looks. */
const UNSURE_MS = 10_000
/** The longest that a timer waits. */
const LONGEST_MS = 2 ** 31 - 1

export const isOver = ({ status }: MailOutboxItem) => status === 'sent' || status === 'failed' || status === 'cancelled'

/** When there may be news of a mail. */
export function untilNews(item: MailOutboxItem) {
  const untilDue = isWaiting(item) ? Date.parse(item.scheduledFor!) - Date.now() : 0
  return Math.min(untilDue + (item.status === 'needsVerification' ? VERIFY_MS : POLL_MS), LONGEST_MS)
}

const keyOf = ({ orgSlug, wsSlug }: MailPlace) => `quillon.draft.mail-sends.${orgSlug}/${wsSlug}` as const
const areItems = (value: unknown): value is MailOutboxItem[] =>
  Array.isArray(value) && value.every((item) => typeof (item as MailOutboxItem | null)?.draftId === 'string')
const waitingSends = (place: MailPlace) =>
  (readLocalDraft('local', keyOf(place), areItems) ?? []).filter((item) => isWaiting(item))

/** The mails for later that were scheduled on this computer: their drafts can't be changed until then. */
export function keepWaiting(place: MailPlace, item: MailOutboxItem) {
  const others = waitingSends(place).filter(({ id }) => id !== item.id)
  const all = isWaiting(item) ? [...others, item] : others
  writeLocalDraft('local', keyOf(place), all.length ? all : null)
}
export const waitingSendOf = (place: MailPlace, draftId: string) =>
  waitingSends(place).find((item) => item.draftId === draftId)

/**
 * Follows the last mail of a project whose mail was left, until the returned function is called. Its writer is told at
 * once that it did not go out; everything else they find when they come back.
 */
export function followLeft(place: MailPlace, sent: Store<Sent | null>, onFailed: () => void) {
  const { orgSlug, wsSlug } = place
  const era = personEra()
  const hasFailed = () => sent.get()?.item.status === 'failed'
  let isTold = hasFailed()
  let timer: ReturnType<typeof setTimeout> | undefined
  let isBack = false
  const isMeant = () => !isBack && era === personEra()

  const look = async ({ id }: MailOutboxItem) => {
    if (!isMeant()) return
    const item = await getMailOutboxItem(orgSlug, wsSlug, id).catch(() => null)
    if (!isMeant()) return
    if (!item) return plan(UNSURE_MS)
    keepWaiting(place, item)
    sent.set((last) => (last?.item.id === id ? { ...last, item } : last))
  }
  const plan = (wait?: number) => {
    clearTimeout(timer)
    const item = sent.get()?.item
    if (!isMeant() || !item || isOver(item)) return
    const isUnsure = item.status === 'needsVerification'
    timer = setTimeout(() => void look(item), wait ?? (isUnsure ? UNSURE_MS : untilNews(item)))
  }
  // It may be on its way to the outbox still.
  const leave = sent.subscribe(() => {
    if (isMeant() && hasFailed() && !isTold) onFailed()
    isTold = hasFailed()
    plan()
  })
  plan()
  return () => {
    isBack = true
    clearTimeout(timer)
    leave()
  }
}
