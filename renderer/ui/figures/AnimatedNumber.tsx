import { useEffect, useRef, useState } from 'react'
import { isStill } from '../behaviour/is-still.ts'
import { formatNumber } from '../format/number-format.ts'

interface Props {
  value: number
  prefix?: string
  suffix?: string
  /** The least number of digits. */
  pad?: number
  duration?: number
}

/** Counts up to a figure once it is there, and on to the next one. */
export function AnimatedNumber({ value, prefix = '', suffix = '', pad = 0, duration = 1200 }: Props) {
  const [shown, setShown] = useState(0)
  const reached = useRef(0)
  const figure = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    const from = reached.current
    let start: number | undefined
    let frame = 0
    const step = (now: number) => {
      start ??= now
      // Back where it began before it had arrived, it is there at once: nothing lies between.
      const isThere = from === value || isStill(figure.current)
      const part = isThere ? 1 : Math.min((now - start) / duration, 1)
      const eased = 1 - (1 - part) ** 3
      setShown(part === 1 ? value : Math.round(from + (value - from) * eased))
      if (part === 1) reached.current = value
      else frame = requestAnimationFrame(step)
    }
    frame = requestAnimationFrame(step)
    return () => cancelAnimationFrame(frame)
  }, [value, duration])
  return (
    <span ref={figure} className="tabular-nums">
      {/* Whoever hears the page hears the figure, not the way to it. */}
      <span className="sr-only">{`${prefix}${formatNumber(value, { minimumIntegerDigits: pad || 1 })}${suffix}`}</span>
      <span aria-hidden>{`${prefix}${formatNumber(shown, { minimumIntegerDigits: pad || 1 })}${suffix}`}</span>
    </span>
  )
}
