import { useState, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'

const FIRST_ROWS = 30
const GROWTH = 4

interface Props<Item> {
  items: readonly Item[]
  /** Up to here it is drawn in any case. */
  atLeast?: number
  children(item: Item): ReactNode
}

/** Cards in a frame. Of very many it draws the first ones, and more each time that somebody asks. */
export function LongList<Item>({ items, atLeast = 0, children }: Props<Item>) {
  const t = useText()
  const [limit, setLimit] = useState(FIRST_ROWS)
  const shown = Math.max(limit, atLeast)
  const more = Math.min(items.length, shown * GROWTH) - shown
  return (
    <div className="rounded-lg border border-line bg-surface">
      <ul className="divide-y divide-line">{items.slice(0, shown).map((item) => children(item))}</ul>
      {more > 0 && (
        <div className="border-t border-line p-2">
          <Button variant="ghost" size="sm" onClick={() => setLimit(shown * GROWTH)}>
            {t('orchestration.showMore', { count: more })}
          </Button>
        </div>
      )}
    </div>
  )
}
