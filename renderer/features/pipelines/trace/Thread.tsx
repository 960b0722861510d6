import { useEffect, useEffectEvent, useLayoutEffect, useRef, type ReactNode } from 'react'
import { useDrawn } from '../../../ui/rows/useDrawn.ts'

/** Nearer to the end than this counts as at the end. */
const NEAR = 40
const AHEAD = 4

interface Props<Item> {
  label: string
  items: readonly Item[]
  idOf(item: Item): string
  /** What an item is taken for until it is measured. */
  estimate: number
  /** The item that somebody has chosen elsewhere comes into sight. */
  wantedId?: string | undefined
  /** Opens at its end and stays there while more comes, unless somebody reads further up. */
  followsEnd?: boolean
  children(item: Item, index: number): ReactNode
}

/** How high the last one was: with it, the right items are drawn before there is anything to measure. */
let lastHeight = window.innerHeight / 2

/** A long list of texts of any height, that scrolls by itself. Only what is in sight is drawn. */
export function Thread<Item>({ label, items, idOf, estimate, wantedId, followsEnd = false, children }: Props<Item>) {
  const scroller = useRef<HTMLDivElement>(null)
  const atEnd = useRef(followsEnd)
  const list = useRef<HTMLUListElement>(null)
  const { virtualizer, drawn, height } = useDrawn({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => idOf(items[index]!),
    estimateSize: () => estimate,
    around({ startIndex, endIndex }) {
      const first = Math.max(0, startIndex - AHEAD)
      return Array.from({ length: Math.min(items.length, endIndex + 1 + AHEAD) - first }, (_, at) => first + at)
    },
    gap: 12,
    paddingStart: 12,
    paddingEnd: 12,
    initialHeight: lastHeight,
    initialOffset: () => (followsEnd ? items.length * estimate : 0),
  })
  useEffect(() => {
    const element = scroller.current!
    let isByHand = false
    const touch = () => {
      isByHand = true
    }
    const read = () => {
      const { scrollTop, scrollHeight, clientHeight } = element
      const isNear = scrollHeight - scrollTop - clientHeight < NEAR
      // It also moves by itself, when more comes and when heights become known: only people leave the end.
      if (isNear || isByHand) atEnd.current = followsEnd && isNear
      if (isNear) isByHand = false
    }
    const listening = new AbortController()
    const options = { passive: true, signal: listening.signal }
    for (const gesture of ['wheel', 'touchmove', 'pointerdown', 'keydown'])
      element.addEventListener(gesture, touch, options)
    element.addEventListener('scroll', read, options)
    return () => listening.abort()
  }, [followsEnd])
  useLayoutEffect(() => {
    const element = scroller.current!
    const stay = () => {
      lastHeight = element.clientHeight
      if (atEnd.current) element.scrollTo({ top: element.scrollHeight })
    }
    // Told before anything is painted: of more to read, and of more or less room for it.
    const observer = new ResizeObserver(stay)
    observer.observe(element)
    if (list.current) observer.observe(list.current)
    return () => observer.disconnect()
  }, [])

  const show = useEffectEvent((id: string) => {
    const index = items.findIndex((item) => idOf(item) === id)
    if (index < 0) return
    atEnd.current = false
    virtualizer.scrollToIndex(index, { align: 'auto' })
  })
  useEffect(() => {
    if (wantedId !== undefined) show(wantedId)
  }, [wantedId])
  return (
    <div
      ref={scroller}
      role="region"
      aria-label={label}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
      tabIndex={0}
      className="min-h-0 flex-1 overflow-y-auto -outline-offset-2 [overflow-anchor:none]"
    >
      <ul ref={list} className="relative" style={{ height }}>
        {drawn.map(({ key, index, start }) => (
          <li
            key={key}
            ref={virtualizer.measureElement}
            data-index={index}
            aria-setsize={items.length}
            aria-posinset={index + 1}
            className="absolute inset-x-0 top-0 px-4"
            style={{ transform: `translateY(${start}px)` }}
          >
            {children(items[index]!, index)}
          </li>
        ))}
      </ul>
    </div>
  )
}
