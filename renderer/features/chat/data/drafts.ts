import { useEffect } from 'react'
import type { KeptKey } from '../../../core/kept-keys.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { registerSignInReader, registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore } from '../../../core/store.ts'
import type { ChatDraft, ChatImageAttachment, ChatPlace } from '../contract.ts'

/** What waits in a conversation to be sent, whoever shows it: a panel, a widget, or nobody. */
interface Kept extends ChatDraft {
  /** The key of a message that may have arrived although its answer was lost. Any change makes it another message. */
  retryKey?: string | undefined
  /** Why it waits here again. */
  problem?: string | undefined
  /** What was on its way when the window was loaded anew: it stands in the text, and may have arrived. */
  sent?: readonly Sent[] | undefined
}

interface Sent {
  text: string
  key: string
}

const EMPTY: Kept = { text: '', images: [], replyTo: null, voice: null }
const drafts = createStore<Readonly<Record<string, Kept>>>({})
registerSignOutReset(() => drafts.set({}))

export const draftScope = ({ userId, orgSlug, wsSlug }: ChatPlace, conversationId: string) =>
  [userId, orgSlug, wsSlug, conversationId].join(':')

const storedAs = (scope: string): KeptKey<'sessionStorage'> => `quillon.chatDraft.${scope}`

function readStored(scope: string): string {
  try {
    return sessionStorage.getItem(storedAs(scope)) ?? ''
  } catch {
    return ''
  }
}

const isSentList = (value: unknown): value is Sent[] =>
  Array.isArray(value) &&
  value.every((one: Partial<Sent> | null) => typeof one?.text === 'string' && typeof one.key === 'string')
const sentAs = (scope: string) => `quillon.chatDraft.sent.${scope}` as const

/** What is being sent: a reload gives it back, as nobody knows whether it has arrived. */
const leaving = new Map<string, readonly Sent[]>()

function store(scope: string, { text: typed, sent = [] }: Pick<Kept, 'text' | 'sent'>) {
  const now = leaving.get(scope) ?? []
  const text = [...now.map((one) => one.text), typed].filter(Boolean).join('\n')
  const unsure = [...sent, ...now]
  writeLocalDraft('session', sentAs(scope), unsure.length ? unsure : null)
  try {
    if (text) sessionStorage.setItem(storedAs(scope), text)
    else sessionStorage.removeItem(storedAs(scope))
  } catch {
    // Full or switched off: the draft lives as long as the page.
  }
}

function readKept(scope: string): Kept {
  const text = readStored(scope)
  const sent = readLocalDraft('session', sentAs(scope), isSentList) ?? undefined
  // Sent as it is, it makes no second message.
  return { ...EMPTY, text, sent, retryKey: sent?.length === 1 && sent[0]!.text === text ? sent[0]!.key : undefined }
}

const fresh = new Map<string, Kept>()
registerSignInReader(() => fresh.clear())
function firstOf(scope: string): Kept {
  const known = fresh.get(scope) ?? readKept(scope)
  fresh.set(scope, known)
  return known
}

export const readDraft = (scope: string): Kept => drafts.get()[scope] ?? firstOf(scope)

function keep(scope: string, draft: Kept) {
  fresh.delete(scope)
  store(scope, draft)
  drafts.set((all) => ({ ...all, [scope]: draft }))
}

/** Somebody changes what they are about to send. */
export function changeDraft(scope: string, changes: Partial<ChatDraft>) {
  const { problem, retryKey: _, ...before } = readDraft(scope)
  const next = { ...before, ...changes }
  keep(scope, { ...next, problem, voice: next.text.trim() ? next.voice : null })
}

export const closeDraftProblem = (scope: string) => keep(scope, { ...readDraft(scope), problem: undefined })

/** Takes the draft out, to be sent with its key. `settleDraft` has to follow. */
export function takeDraft(scope: string): Kept & { retryKey: string } {
  const draft = readDraft(scope)
  const retryKey = draft.retryKey ?? crypto.randomUUID()
  leaving.set(scope, [...(leaving.get(scope) ?? []), { text: draft.text, key: retryKey }])
  keep(scope, EMPTY)
  return { ...draft, retryKey }
}

/** It has arrived, or is about to be given back. */
export function settleDraft(scope: string, { retryKey }: { retryKey: string }) {
  leaving.set(
    scope,
    (leaving.get(scope) ?? []).filter(({ key }) => key !== retryKey),
  )
  store(scope, readDraft(scope))
}

/** Takes out what a reload gave back although it had arrived. Words that somebody has changed since stay. */
export function dropArrived(scope: string, hasArrived: (key: string) => boolean) {
  const { sent = [], ...draft } = readDraft(scope)
  const arrived = sent.filter(({ key }) => hasArrived(key))
  if (!arrived.length) return
  const text = arrived.reduce((now, { text: words }) => {
    const lines = `\n${now}\n`
    const at = lines.indexOf(`\n${words}\n`)
    return at < 0 ? now : (lines.slice(0, at) + lines.slice(at + words.length + 1)).slice(1, -1)
  }, draft.text)
  const left = sent.filter((one) => !arrived.includes(one))
  keep(scope, { ...draft, text, sent: left.length ? left : undefined, retryKey: undefined })
}

/** Lets the words go out as the message that they were already sent as: its answer alone may have got lost. */
export function keepRetryKey(scope: string, words: string, retryKey: string) {
  const draft = readDraft(scope)
  if (draft.text.trim() === words) keep(scope, { ...draft, retryKey })
}

/** Nobody has written or sent anything here. */
export const isUntouched = (scope: string) => !(scope in drafts.get()) && !readStored(scope)

/** Takes out the words that were sent while somebody may have gone on writing behind them. */
export function dropSaid(scope: string, words: string) {
  const text = readDraft(scope).text.trimStart()
  changeDraft(scope, { text: text.startsWith(words) ? text.slice(words.length).trimStart() : text, voice: null })
}

/** Takes out what was given back, once it turns out to have arrived. Whoever has changed it keeps it. */
export function dropReturned(scope: string, key: string) {
  const { retryKey, images } = readDraft(scope)
  if (retryKey !== key) return
  keep(scope, EMPTY)
  for (const image of images) revokeAttachmentDraftUrl(image)
}

/** Gives back what could not be sent, before whatever has been written since. */
export function returnDraft(scope: string, { text, images, replyTo, voice }: ChatDraft, problem: string, key: string) {
  const now = readDraft(scope)
  const isUntouched = !now.text && !now.images.length && !now.replyTo
  keep(scope, {
    text: [text, now.text].filter(Boolean).join('\n'),
    images: [...images, ...now.images],
    replyTo: now.replyTo ?? replyTo,
    voice: now.voice ?? voice,
    problem,
    retryKey: isUntouched ? key : undefined,
  })
}

/** The conversations in whose field people look. */
const open: string[] = []
export const isDraftOpen = (scope: string) => open.includes(scope)

export function useDraft(scope: string): Kept {
  const all = useStore(drafts)
  useEffect(() => {
    open.push(scope)
    return () => void open.splice(open.indexOf(scope), 1)
  }, [scope])
  return all[scope] ?? firstOf(scope)
}

/** A pasted picture keeps its memory until it is sent or thrown away. */
export function revokeAttachmentDraftUrl({ url }: ChatImageAttachment) {
  if (url.startsWith('blob:')) URL.revokeObjectURL(url)
}
