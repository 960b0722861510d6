import { useState } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'

export type Tab = 'actions' | 'deliveries'

/** What the address names: the tab, and in it an item or a delivery. */
export function useSelection() {
  const query = new URLSearchParams(useLocation().search)
  const update = useUpdateSearchParams()
  const tab: Tab = query.get('tab') === 'deliveries' ? 'deliveries' : 'actions'
  const id = query.get(tab === 'actions' ? 'item' : 'delivery')
  const go = (toTab: Tab, toId: string | null, replace = false) =>
    update(
      (changed) => {
        for (const name of ['tab', 'item', 'delivery']) changed.delete(name)
        if (toTab === 'deliveries') changed.set('tab', 'deliveries')
        if (toId) changed.set(toTab === 'actions' ? 'item' : 'delivery', toId)
      },
      { replace },
    )
  return {
    tab,
    /** Null when the address leaves it open. */
    id,
    showTab: (toTab: Tab) => go(toTab, null),
    select: (toTab: Tab, toId: string) => go(toTab, toId),
    /** Back to the list. */
    leave: (replace = false) => go(tab, null, replace),
  }
}

/**
 * The id of what is shown: the one that the address names, else the one shown before, else the first. What arrives
 * above it does not take its place, and what is `held` stays although it has left the list.
 */
export function useCurrentId(
  rows: readonly { id: string }[],
  asked: string | null,
  isHeld: (id: string) => boolean = () => false,
) {
  const [shown, setShown] = useState<string>()
  const isListed = (id: string | null | undefined) => rows.some((row) => row.id === id)
  const stays = shown !== undefined && (isListed(shown) || isHeld(shown))
  const next = asked && isListed(asked) ? asked : stays ? shown : rows[0]?.id
  if (next !== shown) setShown(next)
  return { id: asked ?? next, show: setShown }
}
