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
  /** The first entry that is drawn, and where it stands. */
  const first = useRef<{ id: string | undefined; top: number }>({ id: undefined, top: 0 })
  const [drawn, setDrawn] = useState(STEP)
  const [hasNews, setNews] = useState(false)
  const shown = ids.slice(-drawn)
  const firstId = shown[0]

  const entry = (id: string | undefined) =>
    id === undefined ? null : (area.current?.querySelector<HTMLElement>(`[data-entry="${CSS.escape(id)}"]`) ?? null)
  const remember = () => {
    first.current = { id: firstId, top: entry(firstId)?.offsetTop ?? 0 }
  }
  const toEnd = () => {
    isAtEnd.current = true
    setNews(false)
    if (area.current) area.current.scrollTop = area.current.scrollHeight
  }

  const place = useEffectEvent(() => {
    const known = first.current
    const before = known.id === firstId ? null : entry(known.id)
    // Older entries have come in above: what is being read stays where it is.
    if (before && area.current) area.current.scrollTop += before.offsetTop - known.top
    remember()
  })
  useLayoutEffect(() => place(), [firstId])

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
    remember()
    if (isAtEnd.current && !isTopWanted && area.current) area.current.scrollTop = area.current.scrollHeight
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
    onScroll() {
      const { scrollTop, scrollHeight, clientHeight } = area.current!
      isAtEnd.current = scrollHeight - scrollTop - clientHeight < NEAR_END
      if (isAtEnd.current) setNews(false)
      if (ids.length > drawn && scrollTop - first.current.top < NEAR_TOP) {
        remember()
        setDrawn(drawn + STEP)
      }
    },
  }
}
