import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { oneStopBox } from '../../../ui/behaviour/roving.ts'

const NARROWEST = 248
const GAP = 12
const MOST_COLUMNS = 4
/** Rows drawn above and below those in sight: before anybody scrolls, only the one to which the keyboard can go on. */
const AHEAD = { atRest: 1, moving: 3 }

interface View {
  columns: number
  first: number
  last: number
}

/** The rows of a grid that its window shows now. */
function viewOf(grid: HTMLElement, rowHeight: number, ahead: number): View {
  const box = grid.getBoundingClientRect()
  const columns = Math.min(MOST_COLUMNS, Math.max(1, Math.floor((box.width + GAP) / (NARROWEST + GAP))))
  const step = rowHeight + GAP
  return {
    columns,
    first: Math.max(0, Math.floor(-box.top / step) - ahead),
    // The first row is always there: the keyboard finds the way to it.
    last: Math.max(1, Math.ceil((window.innerHeight - box.top) / step) + ahead),
  }
}

interface Props<Item> {
  label: string
  items: readonly Item[]
  idOf(item: Item): string
  /** Of every card, in pixels. */
  rowHeight: number
  /** Its cards begin below what the window shows: they can wait until somebody comes near. */
  isBelow?: boolean
  /** Stands behind the last card. */
  end?: ReactNode
  children(item: Item, index: number): ReactNode
}

/** Cards of one height in as many columns as fit; of thousands only those in sight are drawn. */
export function CardGrid<Item>({ label, items, idOf, rowHeight, isBelow, end, children }: Props<Item>) {
  const grid = useRef<HTMLUListElement>(null)
  const [view, setView] = useState<View>({ columns: 3, first: 0, last: isBelow ? 1 : 4 })
  const measure = useEffectEvent((ahead: number) => {
    if (!grid.current) return
    const next = viewOf(grid.current, rowHeight, ahead)
    setView((now) => (now.columns === next.columns && now.first === next.first && now.last === next.last ? now : next))
  })
  useEffect(() => {
    let ahead = AHEAD.atRest
    const look = () => measure(ahead)
    const follow = () => {
      ahead = AHEAD.moving
      look()
    }
    const sizes = new ResizeObserver(look)
    // It moves when what stands above it comes or goes: whatever holds both changes its size.
    for (let part: Element | null = grid.current; part; part = part.parentElement) sizes.observe(part)
    // The part that scrolls stands somewhere above.
    document.addEventListener('scroll', follow, { capture: true, passive: true })
    window.addEventListener('resize', look)
    return () => {
      sizes.disconnect()
      document.removeEventListener('scroll', follow, { capture: true })
      window.removeEventListener('resize', look)
    }
  }, [])

  const { columns } = view
  const rows = Math.ceil((items.length + (end ? 1 : 0)) / columns)
  const first = Math.min(view.first, Math.max(0, rows - 1))
  const last = Math.min(view.last, rows)
  const drawn = items.slice(first * columns, last * columns)
  const step = rowHeight + GAP
  return (
    <ul
      {...oneStopBox}
      ref={grid}
      aria-label={label}
      className="grid"
      style={{
        gap: GAP,
        gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
        gridAutoRows: rowHeight,
        paddingTop: first * step,
        paddingBottom: Math.max(0, rows - last) * step,
      }}
    >
      {drawn.map((item, at) => (
        <li
          key={idOf(item)}
          aria-posinset={first * columns + at + 1}
          aria-setsize={items.length}
          className="grid min-w-0 [&>*]:h-full [&>*]:min-w-0"
        >
          {children(item, at)}
        </li>
      ))}
      {end && last * columns > items.length && <li className="grid">{end}</li>}
    </ul>
  )
}
