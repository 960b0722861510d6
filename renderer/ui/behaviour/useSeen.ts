import { useEffect, useRef, useState } from 'react'

/** Turns true when the element comes so near to what is in sight, and stays so. */
export function useSeen<Element extends HTMLElement>(ahead: string) {
  const element = useRef<Element>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (isSeen || !element.current) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setSeen(true)
      },
      { rootMargin: ahead, scrollMargin: ahead },
    )
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [isSeen, ahead])
  return [element, isSeen] as const
}
