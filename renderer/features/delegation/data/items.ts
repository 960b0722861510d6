import { startTransition, useEffect, useEffectEvent, useState } from 'react'
import type { DelegationItem } from '../../../api/delegation.ts'
import type { Inbox } from './inbox.ts'

const NONE: readonly string[] = []

/**
 * What waits, as the person knows it: without what they have just decided, and with the answers that the cloud keeps
 * and no agent could go on with. Those stay until the work goes on, even if the cloud no longer lists them.
 */
export function useItems({ items: listed, drop }: Pick<Inbox, 'items' | 'drop'>) {
  const [kept, setKept] = useState<readonly DelegationItem[]>([])
  const [decided, setDecided] = useState(NONE)
  // Gone from the screen together with the address that names it, then from the list.
  const dropDecided = useEffectEvent(() => {
    drop(decided)
    setDecided((now) => now.filter((id) => !decided.includes(id)))
  })
  useEffect(() => {
    if (decided.length) dropDecided()
  }, [decided])

  const keptOf = ({ id }: DelegationItem) => kept.find((item) => item.id === id)
  const unlisted = kept.filter(({ id }) => !listed.some((item) => item.id === id))
  const items = [...unlisted, ...listed.map((item) => keptOf(item) ?? item)]
  return {
    items: items.filter(({ id }) => !decided.includes(id)),
    keep(item: DelegationItem, answer: string) {
      const pending: DelegationItem = { ...item, recovery: { type: 'answer', answer } }
      setKept((now) => [...now.filter(({ id }) => id !== item.id), pending])
    },
    /** Together with the address, which changes in a transition too. */
    remove: (id: string) =>
      startTransition(() => {
        setKept((now) => now.filter((item) => item.id !== id))
        setDecided((now) => [...now, id])
      }),
  }
}
