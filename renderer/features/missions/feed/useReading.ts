import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

/** Whoever reads nearer to the end than this wants to see what comes. */
const NEAR_END = 96
/** As many entries are drawn at first, and as many more each time somebody reads up to them. */
const STEP = 60
const NEAR_TOP = 800

interface Options {
  /** By the newest at the end. */
  ids: readonly string[]
  /** Changes with everything new. */
  stamp: string
  isReady: boolean
  /** Something else stands at the top, and is what the person came for. */
  isTopWanted: boolean
}

/** Keeps a conversation at its end, or where somebody reads in it. */
export function useReading({ ids, stamp, isReady, isTopWanted }: Options) {
  const area = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const isAtEnd = useRef(true)
  const last = useRef({ scrollTop: 0, scrollHeight: 0 })
  /** The first entry in sight, and where it stands. */
  const seen = useRef<{ id: string; top: number }>(null)
  const [drawn, setDrawn] = useState(STEP)
  const [hasNews, setNews] = useState(false)
  const shown = ids.slice(-drawn)

  const rows = () => area.current!.querySelectorAll<HTMLElement>('[data-entry]')
  const remember = () => {
    const { scrollTop } = area.current!
    const row = [...rows()].find(({ offsetTop, offsetHeight }) => offsetTop + offsetHeight > scrollTop)
    seen.current = row ? { id: row.dataset['entry']!, top: row.offsetTop } : null
  }
  /** What was in sight is there again, whatever has come in above it. */
  const keepPlace = () => {
    const before = seen.current
    const row = before && [...rows()].find(({ dataset }) => dataset['entry'] === before.id)
    if (row && row.offsetTop !== before.top) area.current!.scrollTop += row.offsetTop - before.top
    remember()
  }
  const toEnd = () => {
    isAtEnd.current = true
    setNews(false)
    if (area.current) area.current.scrollTop = area.current.scrollHeight
  }

  const place = useEffectEvent(() => {
    if (!isAtEnd.current && !isTopWanted) keepPlace()
  })
  const order = `${shown[0]} ${shown.length}`
  useLayoutEffect(() => place(), [order])

  const arrive = useEffectEvent(() => {
    if (!isReady) return
    if (isTopWanted) {
      isAtEnd.current = false
      if (area.current) area.current.scrollTop = 0
    } else if (isAtEnd.current) toEnd()
    else setNews(true)
  })
  useLayoutEffect(() => arrive(), [stamp, isReady, isTopWanted])

  const resize = useEffectEvent(() => {
    // The last news may come when the list has gone.
    if (isTopWanted || !area.current) return
    if (isAtEnd.current) area.current.scrollTop = area.current.scrollHeight
    // At the head of the conversation nothing moves away from under the pointer that has just opened it.
    else if ((rows()[0]?.offsetTop ?? 0) < area.current.scrollTop) keepPlace()
    else remember()
  })
  useEffect(() => {
    const observer = new ResizeObserver(() => resize())
    observer.observe(content.current!)
    // The place below it takes more or less room.
    observer.observe(area.current!)
    return () => observer.disconnect()
  }, [])

  return {
    area,
    content,
    /** How many of the entries are drawn, from the end. */
    drawn,
    hasNews,
    toEnd,
    /** Room for older entries that are about to come. */
    drawMore: () => setDrawn(drawn + STEP),
    onScroll() {
      const { scrollTop, scrollHeight, clientHeight } = area.current!
      const isNearEnd = scrollHeight - scrollTop - clientHeight < NEAR_END
      // Only a person leaves the end: what grows or shrinks moves the place too.
      const isLeaving = scrollTop < last.current.scrollTop && scrollHeight === last.current.scrollHeight
      last.current = { scrollTop, scrollHeight }
      if (isNearEnd || isLeaving) isAtEnd.current = isNearEnd
      if (isNearEnd) setNews(false)
      remember()
      if (ids.length > drawn && scrollTop - (rows()[0]?.offsetTop ?? 0) < NEAR_TOP) setDrawn(drawn + STEP)
    },
  }
}
