/*
 * Shows a small bubble beside its children on mouse hover or keyboard focus. The wrapper moves
 * from hidden through waiting to shown, and leaving, blurring or a touch takes it back to hidden.
 * Once shown, the bubble is drawn into the page body, measures itself against the wrapper to find
 * its place, and links itself to the control inside as its description.
 */
import { useEffect, useId, useLayoutEffect, useRef, useState, type ReactNode, type RefObject } from 'react'
import { createPortal } from 'react-dom'
import { useEscapeLayer } from './escape.ts'
import { placeTooltip, type Side, type TooltipPlace } from './tooltip-placement.ts'

interface Props {
  text?: string
  /** A small rich block in place of the text; `accessibleLabel` says the same in plain words. */
  content?: ReactNode
  accessibleLabel?: string
  children: ReactNode
  position?: Side
  delay?: number
  onlyWhenTruncated?: boolean
  disabled?: boolean
  className?: string
}

/**
 * Text of 54 characters still gets the normal look; from 55 on it gets the long one, as rich
 * content does at any length.
 */
const LONG_TEXT = 54
const FOCUSABLE = 'button, a[href], input, select, textarea, [tabindex]'
/**
 * The arrow sits on the edge facing the control, opposite the side where the bubble stands.
 */
const ARROWS = { top: 'bottom', bottom: 'top', right: 'left' }

/**
 * Measures the first truncating element inside, or the wrapper itself if there is none. One pixel
 * of slack absorbs rounding: 201 against 200 is not cut off, 202 is.
 */
const isCutOff = (wrapper: Element) => {
  const text = wrapper.querySelector('[class*="truncate"], [class*="line-clamp"]') ?? wrapper
  return text.scrollWidth > text.clientWidth + 1 || text.scrollHeight > text.clientHeight + 1
}

const hasKeyboardFocus = (element: Element) => {
  try {
    return element.matches(':focus-visible')
  } catch {
    // An engine that doesn't know the selector throws; counting that as keyboard focus keeps the
    // tooltip reachable.
    return true
  }
}

const plain = (text: string | null) => (text ?? '').trim().toLowerCase()

/** Links the control to its tooltip, unless its own name already says the same. */
function describe(wrapper: Element, id: string, description: string | undefined) {
  const control = wrapper.querySelector(FOCUSABLE)
  if (!control || !description || control.hasAttribute('aria-describedby')) return
  const name = plain(control.getAttribute('aria-label') ?? control.textContent)
  // A control named "Close panel" needs no description "Close", which a screen reader would only
  // repeat.
  if (name.includes(plain(description))) return
  control.setAttribute('aria-describedby', id)
  return () => {
    // Removes the link only while it is still this tooltip's own.
    if (control.getAttribute('aria-describedby') === id) control.removeAttribute('aria-describedby')
  }
}

interface BubbleProps extends Pick<Props, 'text' | 'content' | 'accessibleLabel'> {
  anchor: RefObject<HTMLElement | null>
  position: Side
}

function Bubble({ anchor, text = '', content, accessibleLabel, position }: BubbleProps) {
  const id = `quillon-tooltip-${useId()}`
  const bubble = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState<TooltipPlace>()

  // The first render lies off screen and transparent so that it can be measured. A layout effect
  // sets the place before the browser paints, so the bubble is never seen jumping.
  useLayoutEffect(() => {
    if (!anchor.current || !bubble.current) return
    const page = { width: window.innerWidth, height: window.innerHeight }
    setPlace(
      placeTooltip(anchor.current.getBoundingClientRect(), bubble.current.getBoundingClientRect(), page, position),
    )
  }, [anchor, position])

  const description = content ? accessibleLabel : text
  useEffect(() => (anchor.current ? describe(anchor.current, id, description) : undefined), [anchor, id, description])

  const lines = content || text.length > LONG_TEXT ? 'quillon-tooltip-long' : ''
  return createPortal(
    <div
      ref={bubble}
      id={id}
      role="tooltip"
      aria-label={content ? accessibleLabel : undefined}
      className={`quillon-tooltip ${lines} ${content ? 'font-normal' : 'font-medium'}`}
      style={place ? { top: place.top, left: place.left } : { top: 0, left: -9999, opacity: 0 }}
    >
      {content ?? text}
      {place && (
        <span
          aria-hidden
          className={`quillon-tooltip-arrow quillon-tooltip-arrow-${ARROWS[place.side]}`}
          style={place.side === 'right' ? undefined : { left: place.arrow }}
        />
      )}
    </div>,
    document.body,
  )
}

export function Tooltip({ children, position = 'top', delay = 100, className = '', ...props }: Props) {
  const { text, content, accessibleLabel, onlyWhenTruncated = false, disabled = false } = props
  const wrapper = useRef<HTMLSpanElement>(null)
  // After a tap browsers also send mouse events, which would open the tooltip; this flag blocks
  // that until a real mouse enters.
  const byTouch = useRef(false)
  const [state, setState] = useState<'hidden' | 'waiting' | 'shown'>('hidden')
  const enabled = !disabled && Boolean(content ?? text)
  // Resets during render, so a tooltip that is disabled while open doesn't reappear by itself when
  // enabled again.
  if (!enabled && state !== 'hidden') setState('hidden')

  useEffect(() => {
    if (state !== 'waiting') return
    const timer = setTimeout(() => {
      // Truncation is checked when the delay ends, not when hovering starts. Rich content shows
      // regardless of it.
      const needed = !onlyWhenTruncated || content || (wrapper.current && isCutOff(wrapper.current))
      setState(needed ? 'shown' : 'hidden')
    }, delay)
    // Leaving before the delay is over changes the state, and this cleanup cancels the pending
    // timer.
    return () => clearTimeout(timer)
  }, [state, delay, onlyWhenTruncated, content])

  const hide = () => setState('hidden')
  const show = () => {
    // An open tooltip stays open when focus joins the hover, instead of going back to waiting.
    if (enabled && !byTouch.current) setState((now) => (now === 'shown' ? now : 'waiting'))
  }
  useEscapeLayer(state === 'shown', hide)

  return (
    <span
      ref={wrapper}
      className={/^(inline-)?flex/.test(className) ? className : `inline-flex ${className}`.trimEnd()}
      onPointerEnter={(event) => {
        if (event.pointerType === 'mouse') byTouch.current = false
      }}
      onPointerDown={(event) => {
        byTouch.current = event.pointerType === 'touch' || event.pointerType === 'pen'
        if (byTouch.current) hide()
      }}
      onMouseEnter={show}
      onMouseLeave={hide}
      onFocus={({ target }) => {
        // A dropdown that the control opened elsewhere in the page is not the control.
        if (wrapper.current?.contains(target) && hasKeyboardFocus(target)) show()
      }}
      onBlur={hide}
    >
      {children}
      {state === 'shown' && (
        <Bubble anchor={wrapper} position={position} text={text} content={content} accessibleLabel={accessibleLabel} />
      )}
    </span>
  )
}
