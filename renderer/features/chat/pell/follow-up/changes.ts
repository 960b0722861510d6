import { tellPage } from '../../../../api/page-events.ts'
import { createStore, useStore } from '../../../../core/store.ts'
import type { ChatPlace } from '../../contract.ts'

type Scope = Pick<ChatPlace, 'orgSlug' | 'wsSlug'>

/** Something has happened to these subjects, or to any of the workspace. */
type PellFollowUpChange = WindowEventMap[typeof CHANGED]['detail']

const CHANGED = 'quillon:pell-follow-up-changed'
const GATHERED_MS = 40

const gathered = new Map<string, PellFollowUpChange>()

/** Has every card and panel of the workspace read again. What comes close together is told once. */
export function notifyPellFollowUpChanged({ orgSlug, wsSlug }: Scope, initiativeId?: string) {
  const key = JSON.stringify([orgSlug, wsSlug])
  const known = gathered.get(key)
  if (known) {
    if (!initiativeId) delete known.initiativeIds
    else if (known.initiativeIds && !known.initiativeIds.includes(initiativeId)) known.initiativeIds.push(initiativeId)
    return
  }
  const change: PellFollowUpChange = { orgSlug, wsSlug, ...(initiativeId && { initiativeIds: [initiativeId] }) }
  gathered.set(key, change)
  setTimeout(() => {
    gathered.delete(key)
    tellPage(CHANGED, change)
  }, GATHERED_MS)
}

/** Hears of changes in a workspace, of one subject when it is named. */
export function listenPellFollowUpChanged({ orgSlug, wsSlug }: Scope, tell: () => void, initiativeId?: string) {
  const listener = ({ detail }: WindowEventMap[typeof CHANGED]) => {
    if (detail.orgSlug !== orgSlug || detail.wsSlug !== wsSlug) return
    if (!initiativeId || !detail.initiativeIds || detail.initiativeIds.includes(initiativeId)) tell()
  }
  window.addEventListener(CHANGED, listener)
  return () => window.removeEventListener(CHANGED, listener)
}

/** The subjects about which somebody is just deciding, whichever card they pressed. */
const held = createStore<ReadonlySet<string>>(new Set())

export const pellFollowUpActionKey = ({ orgSlug, wsSlug, userId }: ChatPlace, initiativeId: string) =>
  JSON.stringify([userId, orgSlug, wsSlug, initiativeId])

/** Nothing while another action holds the subject; else the way to let it go. */
export function acquirePellFollowUpAction(key: string): (() => void) | undefined {
  if (held.get().has(key)) return undefined
  held.set((all) => new Set([...all, key]))
  return () => held.set((all) => new Set([...all].filter((other) => other !== key)))
}

export const useIsFollowUpActionHeld = (key: string) => useStore(held).has(key)
