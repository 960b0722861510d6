import type { MailOutboxItem, MailReplyMode } from '../../../api/mail-records.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { registerSignInReader, registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, type Store } from '../../../core/store.ts'

/** A mail on which somebody has pressed Send. It is remembered until they know how it ended, also over a reload. */
export interface Send {
  /** Names the attempt: however often the cloud is asked with it, one mail goes out. */
  key: string
  orgSlug: string
  wsSlug: string
  projectId: string
  draftId: string
  /** Of the draft that was on the screen: no other text goes out. */
  revision: number
  subject: string
  /** What it answers; nothing for a new mail. */
  answers: { threadId: string; mode: MailReplyMode } | null
  scheduledFor: string | null
  /** What the cloud has said of it last; nothing before its first answer. */
  item: MailOutboxItem | null
  /** Why the cloud never took it. */
  refusal: string
  /** How often in a row nobody has answered. */
  misses: number
  /** It was to be taken back, and had gone out. */
  isLate: boolean
  /** Its writer has heard that it did not go out. */
  isTold: boolean
  /** Its writer has put the line away that speaks of it. */
  isClosed: boolean
}

export const statusOf = ({ refusal, item }: Send) => (refusal ? 'failed' : (item?.status ?? 'asked'))

/** The cloud waits for an hour that somebody chose. */
export const isPlanned = ({ item }: Send, now = Date.now()) =>
  item?.status === 'queued' && Date.parse(item.scheduledFor ?? '') > now

const ENDS = ['sent', 'failed', 'cancelled']
export const isOver = (send: Send) => ENDS.includes(statusOf(send))

/** It goes out now or is away: its draft is nobody's to write on, though the cloud may still list it. */
export const isLeaving = (send: Send) => (!isOver(send) && !isPlanned(send)) || statusOf(send) === 'sent'

/** Somebody has to find out how it ends, or to say it. */
export const needsFollowing = (send: Send) => !isOver(send) || (statusOf(send) === 'failed' && !send.isTold)

const NAME = 'quillon.draft.mail-sends'
/** A mail that did not go out marks its draft until that is gone. Nobody has many. */
const MOST = 50

const isSend = (value: unknown) => {
  const { key, draftId, revision } = (value ?? {}) as Partial<Send>
  return typeof key === 'string' && typeof draftId === 'string' && typeof revision === 'number'
}
const areSends = (value: unknown): value is Send[] => Array.isArray(value) && value.every(isSend)
const stored = () => readLocalDraft('local', NAME, areSends) ?? []

/** Those that this window has seen. Another one may have sent more. */
const seen = new Set<string>()
function read(): readonly Send[] {
  const all = stored()
  for (const { key } of all) seen.add(key)
  // Nobody who comes back needs to be told again what they have planned, or have read.
  return all.flatMap((send) => (send.isLate ? [] : { ...send, isClosed: send.isClosed || isPlanned(send) }))
}
const store = createStore(read())
export const sends: Pick<Store<readonly Send[]>, 'get' | 'subscribe'> = store

registerSignOutReset(() => store.set([]))
registerSignInReader(() => store.set(read()))

function keep(next: readonly Send[]) {
  store.set(next)
  const all = [...stored().filter(({ key }) => !seen.has(key)), ...next].slice(-MOST)
  writeLocalDraft('local', NAME, all.length ? all : null)
}

/** A new attempt with a draft takes the place of the one before. */
export function addSend(send: Send) {
  seen.add(send.key)
  keep([...store.get().filter(({ draftId }) => draftId !== send.draftId), send])
}
export const findSend = (key: string) => store.get().find((send) => send.key === key)
/** Does nothing once it was forgotten: after a sign-out nothing more is written. */
export function updateSend(key: string, changes: Partial<Send>) {
  if (findSend(key)) keep(store.get().map((send) => (send.key === key ? { ...send, ...changes } : send)))
}
const forget = (isMeant: (send: Send) => boolean) => {
  if (store.get().some(isMeant)) keep(store.get().filter((send) => !isMeant(send)))
}
export const forgetSend = (key: string) => forget((send) => send.key === key)
/** Its draft is gone. */
export const forgetSendsOf = (draftId: string) => forget((send) => send.draftId === draftId)
