/*
 * Shows a speech bubble in an element of its own inside the anchor and takes it through its life:
 * waiting, open, leaving. It opens at once if asked for, otherwise on an event or after it has
 * been in view for a while. Once open it leaves by itself unless held, or when the silence event
 * comes. Each stage is a state with its own effect, whose cleanup stops the timers and listeners
 * of the stage before.
 */
import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { FairySpeechBubble, type Saying } from './FairySpeechBubble.tsx'

const MOST_WIDTH = 240
const LEAST_WIDTH = 180
const OPEN_AFTER_MS = 2050
const SEEN = 0.6
const SHOWN_MS = 7000
const LEAVING_MS = 420

function makePerch(anchor: Element) {
  const host = document.createElement('div')
  host.dataset['pellBulleHote'] = ''
  host.className = 'pell-bulle-hote'
  const column = anchor.getBoundingClientRect().width
  // A column of 300 gives 260, cut to 240; one of 200 gives 160, raised to 180.
  return { host, width: Math.min(MOST_WIDTH, Math.max(LEAST_WIDTH, column - 40)) }
}

/** Holds a bubble above an element, whose own words stay where they are. */
function usePerch(anchor: Element) {
  const [perch] = useState(() => makePerch(anchor))
  useEffect(() => {
    anchor.append(perch.host)
    // The page may be taking the anchor away at this moment.
    return () => queueMicrotask(() => perch.host.remove())
  }, [anchor, perch])
  return perch
}

interface Props extends Saying {
  anchor: Element
  /** Somebody has asked for it: it opens at once. */
  isAsked: boolean
  /** It has been shown. */
  onShown(): void
  onOpen(): void
  onLeave(): void
}

export function FairyBubblePerch({ anchor, isAsked, onShown, onOpen, onLeave, ...saying }: Props) {
  const { host, width } = usePerch(anchor)
  const [isOpen, setOpen] = useState(isAsked)
  const [isHeld, setHeld] = useState(false)
  const [isLeaving, setLeaving] = useState(false)

  // She brings it herself. Where she has something else to do, it doesn't wait for her.
  useEffect(() => {
    if (isOpen) return
    const open = () => setOpen(true)
    let timer: ReturnType<typeof setTimeout> | undefined
    const seen = new IntersectionObserver(
      (looks) => {
        clearTimeout(timer)
        // Only the newest look counts. Scrolling away before the time is up cancels the wait, and
        // coming back starts it from the beginning.
        if (looks.at(-1)!.isIntersecting) timer = setTimeout(open, OPEN_AFTER_MS)
      },
      { threshold: SEEN },
    )
    seen.observe(host)
    window.addEventListener('quillon:pell-bulle-posee', open)
    return () => {
      clearTimeout(timer)
      seen.disconnect()
      window.removeEventListener('quillon:pell-bulle-posee', open)
    }
  }, [isOpen, host])
  useEffect(() => {
    // A new `onShown` function while it is open calls it again, so callers should pass a stable
    // one.
    if (isOpen) onShown()
  }, [isOpen, onShown])
  useEffect(() => {
    // Holding stops the clock; letting go starts the full seven seconds again.
    if (!isOpen || isHeld) return
    const timer = setTimeout(() => setLeaving(true), SHOWN_MS)
    return () => clearTimeout(timer)
  }, [isOpen, isHeld])
  useEffect(() => {
    const leave = () => setLeaving(true)
    window.addEventListener('quillon:pell-silence', leave)
    return () => window.removeEventListener('quillon:pell-silence', leave)
  }, [])
  useEffect(() => {
    if (!isLeaving) return
    // `onLeave` waits until the bubble has had its time to go, since the parent may remove it
    // then.
    const timer = setTimeout(onLeave, LEAVING_MS)
    return () => clearTimeout(timer)
  }, [isLeaving, onLeave])

  return createPortal(
    <FairySpeechBubble
      {...saying}
      width={width}
      isOpen={isOpen}
      isLeaving={isLeaving}
      onPress={onOpen}
      onHold={setHeld}
    />,
    host,
  )
}
