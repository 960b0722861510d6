import type { ReactNode } from 'react'
import { LongRows } from '../../ui/LongRows.tsx'

interface Props<Item> {
  items: readonly Item[]
  rowHeight: number
  /** The card that somebody came for. */
  wantedId?: string | undefined
  children(item: Item): ReactNode
}

/** Cards in a frame, of which there may be a thousand. */
export const LongList = <Item extends { cardId: string }>({ items, ...rows }: Props<Item>) => (
  <ul className="divide-y divide-line rounded-lg border border-line bg-surface">
    <LongRows {...rows} items={items} idOf={({ cardId }) => cardId} />
  </ul>
)
