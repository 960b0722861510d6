import { listDelegation, type DelegationItem } from '../../../api/delegation.ts'
import type { DraftStore } from './drafts.ts'
import type { Decision, Decisions } from './decisions.ts'
import type { Place } from './place.ts'

/** What the parts of an open item work with. */
export interface OpenItem {
  item: DelegationItem
  place: Place
  drafts: DraftStore
  decisions: Decisions
  /** Shows what comes after the item, which is decided; gives its signature. */
  goOn(): string
  /** Nobody waits for the item any more. */
  onDecided(): void
  /** The cloud has kept the answer, but no agent could go on with it. */
  onKept(answer: string): void
}

/** The draft of an item, and how a decision about it is sent. */
export function replyTo({ item, place, drafts, decisions, goOn, onDecided }: OpenItem) {
  const key = drafts.keyOf('actions', item.id)
  const draft = drafts.get(key)
  return {
    draft,
    write: (typed: string) => drafts.set(key, typed),
    send: (decision: Decision) =>
      decisions.decide({
        ...decision,
        onDone() {
          drafts.taken(key, draft)
          onDecided()
        },
        leave: goOn,
        isOver: async () => !(await listDelegation(place, null)).items.some(({ id }) => id === item.id),
      }),
  }
}
