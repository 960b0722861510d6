import { useState } from 'react'

/** What a panel shows, also while it leaves, and a key that is new each time it opens: nothing typed comes back. */
export function useOpening<Thing extends { slug: string }>(open: Thing | undefined) {
  const [last, setLast] = useState({ thing: open, isOpen: open !== undefined, opening: 0 })
  const hasChanged = open ? open !== last.thing || !last.isOpen : last.isOpen
  if (hasChanged) {
    const isNew = open !== undefined && (!last.isOpen || open.slug !== last.thing?.slug)
    setLast({ thing: open ?? last.thing, isOpen: open !== undefined, opening: last.opening + Number(isNew) })
  }
  return last
}
