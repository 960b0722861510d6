import { useEffect, useRef, useState } from 'react'

const AHEAD = '200px'

/** Turns true when the element comes near the visible part of its list, and stays so. */
export function useSeen<Element extends HTMLElement>() {
  const element = useRef<Element>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (isSeen || !element.current) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setSeen(true)
      },
      { rootMargin: AHEAD },
    )
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [isSeen])
  return [element, isSeen] as const
}
