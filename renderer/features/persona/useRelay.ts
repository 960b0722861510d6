/*
 * Remembers the last finite position that the window event reports, from mounting on and whatever
 * `isReady` says. Once ready, it puts the caller's element beside that position and marks it as a
 * stop, until another stop or a `data-fairy-cta` element exists or the time is up. The caller has
 * to attach the returned ref to an element with `data-pell-relais`: without it, `check` would take
 * the element itself for another stop.
 */
import { useEffect, useRef } from 'react'
import { emitPellEvent } from '../../core/persona.ts'

const LONGEST_MS = 3000

/** A place to stand while the next screen has none yet: near where she was last. */
export function useRelay(isReady: boolean, screen: string) {
  const relay = useRef<HTMLSpanElement>(null)
  const last = useRef<{ x: number; y: number }>(undefined)
  useEffect(() => {
    const onPosition = ({ detail }: WindowEventMap['quillon:pell-position']) => {
      if (Number.isFinite(detail.x)) last.current = detail
    }
    window.addEventListener('quillon:pell-position', onPosition)
    return () => window.removeEventListener('quillon:pell-position', onPosition)
  }, [])

  useEffect(() => {
    const element = relay.current
    if (!isReady || !element) return
    let pending = 0
    const remove = () => {
      cancelAnimationFrame(pending)
      // `check` may come here after the mark has gone; `relire` is then not sent again.
      if (!element.hasAttribute('data-fairy-stop')) return
      element.removeAttribute('data-fairy-stop')
      emitPellEvent('relire')
    }
    const place = () => {
      // Without a known place she would be led to the corner of the window.
      if (!last.current) return
      // A cheer can call this during a wait. Cancelling leaves one `check` loop, with a fresh time
      // limit.
      cancelAnimationFrame(pending)
      const { x, y } = last.current
      // From a last position of 100, 200 the element goes to left 146px, top 170px.
      Object.assign(element.style, { left: `${Math.round(x + 46)}px`, top: `${Math.round(y - 30)}px` })
      element.setAttribute('data-fairy-stop', '')
      emitPellEvent('relire')
      const until = performance.now() + LONGEST_MS
      const check = () => {
        const others = document.querySelector('[data-fairy-stop]:not([data-pell-relais]), [data-fairy-cta]')
        if (others || performance.now() > until) remove()
        else pending = requestAnimationFrame(check)
      }
      pending = requestAnimationFrame(check)
    }
    place()
    window.addEventListener('quillon:pell-cheer', place)
    return () => {
      window.removeEventListener('quillon:pell-cheer', place)
      cancelAnimationFrame(pending)
      element.removeAttribute('data-fairy-stop')
    }
  }, [isReady, screen])
  return relay
}
