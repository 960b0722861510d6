import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { scrollerOf } from './behaviour/scroller.ts'

const FIRST = 12
const BLOCK = 12
/** How far out of sight rows are drawn. */
const AHEAD = '600px'

interface Props<Item> {
  items: readonly Item[]
  idOf(item: Item): string
  /** What a row is taken for until it is drawn, in pixels. */
  rowHeight: number
  /** The row that somebody came for is drawn wherever it is. */
  wantedId?: string | undefined
  /** Draws the `li` of an item. */
  children(item: Item): ReactNode
}

/** Apart, so that a row that stays the same is not drawn again when others come. */
function Row<Item>({ item, draw }: { item: Item; draw(item: Item): ReactNode }) {
  return draw(item)
}

/** Keeps the place of rows until they come near. */
function Later({ height, onNear }: { height: number; onNear(): void }) {
  const place = useRef<HTMLLIElement>(null)
  const draw = useEffectEvent(() => {
    const row = place.current
    const scroller = row && scrollerOf(row)
    if (!scroller) return onNear()
    const [next, list] = [row.nextElementSibling, row.parentElement!]
    /** Where the rows end that come in its place. */
    const end = () => next?.getBoundingClientRect().top ?? list.getBoundingClientRect().bottom
    const [before, view] = [end(), scroller.getBoundingClientRect()]
    if (row.getBoundingClientRect().top >= view.top || before >= view.bottom) return onNear()
    // Who comes from below keeps what they read where it is, however much higher the rows are than they were taken for.
    flushSync(onNear)
    scroller.scrollBy(0, end() - before)
  })
  useEffect(() => {
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) draw()
      },
      { rootMargin: AHEAD, scrollMargin: AHEAD },
    )
    if (place.current) observer.observe(place.current)
    return () => observer.disconnect()
  }, [])
  return <li ref={place} aria-hidden style={{ height }} />
}

/**
 * What stands in a long `ul` on a screen that scrolls as a whole: rows are drawn as they come near, and stay, with what
 * is typed in them. One that is added later is there at once. A list that scrolls by itself is one of `ui/rows/`.
 */
export function LongRows<Item>({ items, idOf, rowHeight, wantedId, children }: Props<Item>) {
  const [waiting, setWaiting] = useState<ReadonlySet<string>>(() => new Set(items.slice(FIRST).map(idOf)))
  const draw = (ids: readonly string[]) => setWaiting((now) => new Set([...now].filter((id) => !ids.includes(id))))
  if (wantedId && waiting.has(wantedId)) draw([wantedId])
  const parts: ReactNode[] = []
  let block: string[] = []
  const endBlock = () => {
    const ids = block
    block = []
    if (ids.length)
      parts.push(<Later key={`later ${ids[0]}`} height={ids.length * rowHeight} onNear={() => draw(ids)} />)
  }
  for (const item of items) {
    const id = idOf(item)
    if (!waiting.has(id)) {
      endBlock()
      parts.push(<Row key={id} item={item} draw={children} />)
    } else if (block.push(id) === BLOCK) endBlock()
  }
  endBlock()
  return parts
}
