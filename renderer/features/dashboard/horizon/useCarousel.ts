/*
 * Keeps the index of the slide in sight and moves the track by scrolling it. Buttons, keys, flicks
 * and the timer all go through goTo, which scrolls and records the index, while onScroll reads the
 * index back from the scroll offset. The caller has to spread `track` on the scrolling element,
 * since its ref is what gets scrolled and measured.
 */
import { useEffect, useEffectEvent, useRef, useState, type KeyboardEvent, type PointerEvent } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'

const AUTOPLAY_MS = 5000
const GRAB_PX = 8
/**
 * A drag of 20px shows the grabbing cursor but turns no page; from 40px on it does.
 */
const FLICK_PX = 40
/**
 * A press on one of these starts no drag, so the pointer is not captured away from it.
 */
const CONTROLS = 'a, button, input, textarea, select, label, [role=button]'

const isCalm = () => window.matchMedia?.('(prefers-reduced-motion: reduce)').matches

/** A row of slides as wide as their track, one of which is in sight. `first` names the slide that it begins with. */
export function useCarousel(count: number, first: string | null) {
  const track = useRef<HTMLDivElement>(null)
  const start = useRef<number>(null)
  // Other slides, or another first one: it begins anew.
  const row = `${count} ${first}`
  // The index is stored with the row it belongs to. Once the row differs, the old index counts as
  // 0 in that same render, without waiting for an effect.
  const [reached, setReached] = useState({ row, slide: 0 })
  const current = reached.row === row ? reached.slide : 0
  const setCurrent = (slide: number) => setReached({ row, slide })
  const [isHovered, setHovered] = useState(false)
  const [isGrabbed, setGrabbed] = useState(false)
  const isDesktop = usePlatform()?.isDesktop ?? false
  const isMoving = !isDesktop && count > 1

  const goTo = (index: number, behavior: ScrollBehavior = isCalm() ? 'instant' : 'smooth') => {
    const element = track.current
    element?.scrollTo({ left: index * element.clientWidth, behavior })
    setCurrent(index)
  }
  // The arrows stop at both ends, whereas the timer wraps round to the first slide.
  const back = () => goTo(Math.max(0, current - 1))
  const on = () => goTo(Math.min(count - 1, current + 1))

  useEffect(() => void track.current?.scrollTo({ left: 0, behavior: 'instant' }), [row])
  // Reads the latest index when it fires, so a turn does not restart the interval.
  const turn = useEffectEvent(() => goTo((current + 1) % count))
  useEffect(() => {
    if (!isMoving || isHovered) return
    const timer = setInterval(() => {
      if (!document.hidden) turn()
    }, AUTOPLAY_MS)
    return () => clearInterval(timer)
  }, [isMoving, isHovered])

  const end = ({ clientX }: PointerEvent) => {
    // From 300 to 250 the travel is -50, which goes on to the next slide.
    const travel = start.current === null ? 0 : clientX - start.current
    start.current = null
    setGrabbed(false)
    if (count > 1 && Math.abs(travel) >= FLICK_PX) (travel < 0 ? on : back)()
  }
  return {
    current,
    /** It goes on by itself, unless somebody points at it. */
    staysMs: isMoving && !isHovered ? AUTOPLAY_MS : undefined,
    goTo,
    back,
    on,
    hover: { onPointerEnter: () => setHovered(true), onPointerLeave: () => setHovered(false) },
    track: {
      ref: track,
      ...(count > 1 && { tabIndex: 0 }),
      className: count < 2 ? '' : isGrabbed ? 'cursor-grabbing' : 'cursor-grab',
      onScroll() {
        const element = track.current
        // At 900px in a track 600px wide, 1.5 rounds to slide 2. The lower bound of 1 avoids a
        // division by zero while the track has no width.
        if (element) setCurrent(Math.min(Math.round(element.scrollLeft / Math.max(element.clientWidth, 1)), count - 1))
      },
      onKeyDown(event: KeyboardEvent) {
        if (count < 2 || event.target !== event.currentTarget) return
        if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return
        event.preventDefault()
        ;(event.key === 'ArrowLeft' ? back : on)()
      },
      onPointerDown(event: PointerEvent) {
        const isOther = event.pointerType === 'mouse' && event.button !== 0
        if (isOther || (event.target as Element).closest(CONTROLS)) return
        start.current = event.clientX
        event.currentTarget.setPointerCapture(event.pointerId)
      },
      onPointerMove({ clientX }: PointerEvent) {
        if (start.current !== null && Math.abs(clientX - start.current) > GRAB_PX) setGrabbed(true)
      },
      onPointerUp: end,
      onPointerCancel: end,
    },
  }
}
