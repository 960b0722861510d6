import { startTransition, useEffect, useEffectEvent, useState } from 'react'
import type { DelegationItem } from '../../../api/delegation.ts'
import type { Inbox } from './inbox.ts'

/**
 * What waits, as the person knows it: without what they have just decided, and with the answers that the cloud keeps
 * and no agent could go on with. Those stay until the work goes on, even if the cloud no longer lists them.
 */
export function useItems({ items: listed, readAt, drop }: Pick<Inbox, 'items' | 'readAt' | 'drop'>) {
  const [kept, setKept] = useState<readonly DelegationItem[]>([])
  /** Each with the answer of the cloud that still had it. */
  const [decided, setDecided] = useState<Readonly<Record<string, number>>>({})
  const isDecided = (id: string) => decided[id] === readAt
  // Gone from the screen together with the address that names it, then from the list.
  const dropDecided = useEffectEvent(() => {
    const ids = Object.keys(decided).filter(isDecided)
    if (ids.length) drop(ids)
  })
  useEffect(() => dropDecided(), [decided])

  const keptOf = ({ id }: DelegationItem) => kept.find((item) => item.id === id)
  const unlisted = kept.filter(({ id }) => !listed.some((item) => item.id === id))
  const items = [...unlisted, ...listed.map((item) => keptOf(item) ?? item)]
  return {
    items: items.filter(({ id }) => !isDecided(id)),
    keep(item: DelegationItem, answer: string) {
      const pending: DelegationItem = { ...item, recovery: { type: 'answer', answer } }
      setKept((now) => [...now.filter(({ id }) => id !== item.id), pending])
    },
    /** Together with the address, which changes in a transition too. */
    remove: (id: string) =>
      startTransition(() => {
        setKept((now) => now.filter((item) => item.id !== id))
        setDecided((now) => ({ ...now, [id]: readAt }))
      }),
  }
}
