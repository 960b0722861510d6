import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'

const NEAR_END_PX = 96
/** Rows that come into sight get their true height in the frames after. */
const SETTLING_FRAMES = 3

/** Follows the newest message until the reader scrolls up, and keeps their place when older ones come in above. */
export function useScrolling(messages: readonly unknown[], onSeen: () => void) {
  const box = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const isFollowing = useRef(true)
  const lastTop = useRef(0)
  /** The row that the reader is at, while older messages come in. */
  const held = useRef<{ row: Element; top: number }>(null)
  /** Whoever reads further up, or has the chat out of sight, has not seen the newest. */
  const look = useEffectEvent(() => {
    if (isFollowing.current && box.current?.checkVisibility()) onSeen()
  })

  const toEnd = () => {
    if (box.current) box.current.scrollTop = box.current.scrollHeight
  }
  const settle = useEffectEvent(() => {
    if (held.current || !isFollowing.current) return
    toEnd()
    look()
  })

  useLayoutEffect(() => {
    const place = held.current
    if (!place?.row.isConnected) return settle()
    let frames = SETTLING_FRAMES
    const hold = () => {
      if (!box.current || held.current !== place) return
      box.current.scrollTop += place.row.getBoundingClientRect().top - place.top
      if (frames-- > 0) requestAnimationFrame(hold)
      else held.current = null
    }
    hold()
  }, [messages])

  useEffect(() => {
    let frame = 0
    const observer = new ResizeObserver(() => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(settle)
    })
    for (const { current } of [box, content]) if (current) observer.observe(current)
    return () => {
      observer.disconnect()
      cancelAnimationFrame(frame)
    }
  }, [])

  useEffect(() => {
    const ended = new AbortController()
    const comeBack = () => look()
    window.addEventListener('focus', comeBack, { signal: ended.signal })
    document.addEventListener('visibilitychange', comeBack, { signal: ended.signal })
    return () => ended.abort()
  }, [])

  return {
    box,
    content,
    onScroll() {
      const { scrollTop, scrollHeight, clientHeight } = box.current!
      const isNear = scrollHeight - scrollTop - clientHeight < NEAR_END_PX
      if (isNear || scrollTop < lastTop.current - 1) isFollowing.current = isNear
      lastTop.current = scrollTop
      if (isFollowing.current) onSeen()
    },
    /** The next messages that come in above leave the reader where they are. */
    keepPlace() {
      const top = box.current!.getBoundingClientRect().top
      const rows = [...content.current!.querySelectorAll('[data-message]')]
      const row = rows.find((one) => one.getBoundingClientRect().bottom > top)
      isFollowing.current = false
      held.current = row ? { row, top: row.getBoundingClientRect().top } : null
    },
    forgetPlace() {
      held.current = null
    },
    /** After sending something the reader sees it. */
    follow() {
      held.current = null
      isFollowing.current = true
      requestAnimationFrame(toEnd)
    },
  }
}
