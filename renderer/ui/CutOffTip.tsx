import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { collapseSpaces, truncateAtWord } from './approval/short-text.ts'
import { hasKeyboardFocus } from './behaviour/tab-stops.ts'
import { placeTooltip } from './behaviour/tooltip-placement.ts'

/** So that nothing flickers while the pointer only crosses a list. */
const DELAY_MS = 350
const LONG_TEXT = 54
/** More than this is read where the text stands, not in a tip. */
const MOST_TEXT = 500
const SHORTENED = '[class*="truncate"], [class*="line-clamp"]'

const isCutOff = ({ scrollWidth, clientWidth, scrollHeight, clientHeight }: Element) =>
  clientWidth > 0 && (scrollWidth > clientWidth + 1 || scrollHeight > clientHeight + 1)

/** The text that has no room under the pointer, or else in the same control; none that has a tooltip already. */
function findCutOff(target: Element): HTMLElement | undefined {
  const texts: HTMLElement[] = []
  let text = target.closest<HTMLElement>(SHORTENED)
  while (text) {
    texts.push(text)
    text = text.parentElement?.closest<HTMLElement>(SHORTENED) ?? null
  }
  texts.push(...(target.closest('a, button')?.querySelectorAll<HTMLElement>(SHORTENED) ?? []))
  return texts.find((one) => isCutOff(one) && !one.closest('[data-tooltip], [title]'))
}

interface Shown {
  words: string
  anchor: DOMRect
}

/** Shows whole whatever was shortened for want of room, anywhere in the page. Stands in it once. */
export function CutOffTip() {
  const [shown, setShown] = useState<Shown | null>(null)
  const bubble = useRef<HTMLDivElement>(null)

  useEffect(() => {
    let timer = 0
    const hide = () => {
      clearTimeout(timer)
      setShown(null)
    }
    const show = (target: EventTarget | null) => {
      hide()
      timer = window.setTimeout(() => {
        const text = target instanceof Element && target.isConnected && findCutOff(target)
        if (text)
          setShown({
            words: truncateAtWord(collapseSpaces(text.innerText), MOST_TEXT),
            anchor: text.getBoundingClientRect(),
          })
      }, DELAY_MS)
    }
    const listening = new AbortController()
    const on: typeof document.addEventListener = (type: string, listener: EventListenerOrEventListenerObject) =>
      document.addEventListener(type, listener, { signal: listening.signal, capture: true, passive: true })
    on('pointerover', ({ target, pointerType, buttons }) => {
      if (pointerType === 'mouse' && buttons === 0) show(target)
    })
    on('focusin', ({ target }) => {
      if (target instanceof Element && hasKeyboardFocus(target)) show(target)
    })
    for (const end of ['pointerdown', 'keydown', 'scroll', 'focusout'] as const) on(end, hide)
    document.documentElement.addEventListener('pointerleave', hide, listening)
    return () => {
      clearTimeout(timer)
      listening.abort()
    }
  }, [])

  useLayoutEffect(() => {
    const tip = bubble.current
    if (!tip || !shown) return
    const page = { width: window.innerWidth, height: window.innerHeight }
    const { left, top } = placeTooltip(shown.anchor, tip.getBoundingClientRect(), page, 'top')
    Object.assign(tip.style, { left: `${left}px`, top: `${top}px` })
  }, [shown])

  if (!shown) return null
  // The page has these words already: who hears it or searches in it meets them once.
  return createPortal(
    <div
      ref={bubble}
      aria-hidden
      data-words={shown.words}
      className={`quillon-tooltip font-medium before:content-[attr(data-words)] ${shown.words.length > LONG_TEXT ? 'quillon-tooltip-long' : ''}`}
    />,
    document.body,
  )
}
