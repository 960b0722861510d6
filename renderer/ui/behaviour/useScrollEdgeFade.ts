import { useState, type CSSProperties } from 'react'

const FADE = '20px'
const SLACK = 2

const maskOf = (start: boolean, end: boolean) =>
  `linear-gradient(to right, ${start ? `transparent, black ${FADE}` : 'black'}, ${
    end ? `black calc(100% - ${FADE}), transparent` : 'black'
  })`

/** Fades the edges of a strip behind which more of it is hidden. */
export function useScrollEdgeFade() {
  const [hidden, setHidden] = useState({ start: false, end: false })

  const ref = (strip: HTMLElement | null) => {
    if (!strip) return
    const measure = () => {
      const furthest = strip.scrollWidth - strip.clientWidth
      const start = strip.scrollLeft > SLACK
      const end = strip.scrollLeft < furthest - SLACK
      setHidden((now) => (now.start === start && now.end === end ? now : { start, end }))
    }
    strip.addEventListener('scroll', measure, { passive: true })
    // It tells of the first sizes too, once they are known: asked for here, the whole page would be laid out twice.
    const sizes = new ResizeObserver(measure)
    for (const element of [strip, ...strip.children]) sizes.observe(element)
    return () => {
      strip.removeEventListener('scroll', measure)
      sizes.disconnect()
    }
  }

  const mask = maskOf(hidden.start, hidden.end)
  const style: CSSProperties | undefined =
    hidden.start || hidden.end ? { maskImage: mask, WebkitMaskImage: mask } : undefined
  return { ref, style }
}
