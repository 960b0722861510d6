import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore, useStore } from '../../../core/store.ts'
import type { ChatDraft, ChatImage, ChatPlace } from '../contract.ts'

/** What waits in a conversation to be sent, whoever shows it: a panel, a widget, or nobody. */
interface Kept extends ChatDraft {
  /** The key of a message that may have arrived although its answer was lost. Any change makes it another message. */
  retryKey?: string | undefined
  /** Why it waits here again. */
  problem?: string | undefined
}

const EMPTY: Kept = { text: '', images: [], replyTo: null, voice: null }
const drafts = createStore<Readonly<Record<string, Kept>>>({})
registerSignOutReset(() => drafts.set({}))

export const draftScope = ({ userId, orgSlug, wsSlug }: ChatPlace, conversationId: string) =>
  [userId, orgSlug, wsSlug, conversationId].join(':')

const storedAs = (scope: string) => `quillon.chatDraft.${scope}`

function readStored(scope: string): string {
  try {
    return sessionStorage.getItem(storedAs(scope)) ?? ''
  } catch {
    return ''
  }
}

/** What is being sent: a reload gives it back, as nobody knows whether it has arrived. */
const leaving = new Map<string, string[]>()

function store(scope: string, typed: string) {
  const text = [...(leaving.get(scope) ?? []), typed].filter(Boolean).join('\n')
  try {
    if (text) sessionStorage.setItem(storedAs(scope), text)
    else sessionStorage.removeItem(storedAs(scope))
  } catch {
    // Full or switched off: the draft lives as long as the page.
  }
}

const fresh = new Map<string, Kept>()
function firstOf(scope: string): Kept {
  const known = fresh.get(scope) ?? { ...EMPTY, text: readStored(scope) }
  fresh.set(scope, known)
  return known
}

export const readDraft = (scope: string): Kept => drafts.get()[scope] ?? firstOf(scope)

function keep(scope: string, draft: Kept) {
  fresh.delete(scope)
  store(scope, draft.text)
  drafts.set((all) => ({ ...all, [scope]: draft }))
}

/** Somebody changes what they are about to send. */
export function changeDraft(scope: string, changes: Partial<ChatDraft>) {
  const { problem, retryKey: _, ...before } = readDraft(scope)
  const next = { ...before, ...changes }
  keep(scope, { ...next, problem, voice: next.text.trim() ? next.voice : null })
}

export const closeDraftProblem = (scope: string) => keep(scope, { ...readDraft(scope), problem: undefined })

/** Takes the draft out, to be sent. `settleDraft` has to follow. */
export function takeDraft(scope: string): Kept {
  const draft = readDraft(scope)
  leaving.set(scope, [...(leaving.get(scope) ?? []), draft.text])
  keep(scope, EMPTY)
  return draft
}

/** It has arrived, or is about to be given back. */
export function settleDraft(scope: string, { text }: ChatDraft) {
  const all = leaving.get(scope) ?? []
  leaving.set(scope, all.toSpliced(all.indexOf(text), 1))
  store(scope, readDraft(scope).text)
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
  for (const image of images) releaseImage(image)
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

export function useDraft(scope: string): Kept {
  const all = useStore(drafts)
  return all[scope] ?? firstOf(scope)
}

/** A pasted picture keeps its memory until it is sent or thrown away. */
export function releaseImage({ url }: ChatImage) {
  if (url.startsWith('blob:')) URL.revokeObjectURL(url)
}
