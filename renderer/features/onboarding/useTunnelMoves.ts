/*
 * Turns arrow keys and horizontal swipes on the card into steps through the tunnel. One effect
 * attaches the listeners to the element; they call effect events, which read the newest tunnel and
 * view, so a new view needs no new listeners.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react'
import type { useTunnel } from './useTunnel.ts'

const SWIPE_PX = 54
export const TYPED_IN = 'input, textarea, select, [contenteditable="true"]'
/** Where the arrow keys have a meaning already. */
const HAS_ARROWS = `${TYPED_IN}, [role=menuitem]`

/** The arrow keys and swipes lead from slide to slide. */
export function useTunnelMoves(card: RefObject<HTMLElement | null>, { tunnel, view }: ReturnType<typeof useTunnel>) {
  const back = () => {
    // The result tells the key handler whether a step was made, and so whether to suppress the
    // browser's own reaction to the key.
    if (view.canGoBack) tunnel.back()
    return view.canGoBack
  }
  /** Never applies anything: only the button does. */
  const goOn = () => {
    const canGoOn = view.canGoOn && view.next !== undefined
    if (canGoOn) void tunnel.next()
    return canGoOn
  }
  const handleTunnelKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const hasModifier = event.altKey || event.ctrlKey || event.metaKey || event.shiftKey
    if (hasModifier || (event.target as Element).matches(HAS_ARROWS)) return
    const hasMoved = event.key === 'ArrowLeft' ? back() : event.key === 'ArrowRight' && goOn()
    if (hasMoved) event.preventDefault()
  })
  const onSwipe = useEffectEvent((delta: number) => {
    // A finger going from 200 to 140 gives -60 and goes on; exactly 54 either way does nothing.
    if (delta > SWIPE_PX) back()
    else if (delta < -SWIPE_PX) goOn()
  })

  useEffect(() => {
    const element = card.current
    if (!element) return
    // The controller is itself passed as listener options, because it has a `signal` property. One
    // abort thus removes the three listeners together.
    const listening = new AbortController()
    let start: number | undefined
    element.addEventListener('keydown', (event) => handleTunnelKeyDown(event), listening)
    element.addEventListener('touchstart', ({ touches }) => (start = touches[0]?.clientX), {
      signal: listening.signal,
      passive: true,
    })
    element.addEventListener(
      'touchend',
      ({ changedTouches }) => {
        if (start !== undefined && changedTouches[0]) onSwipe(changedTouches[0].clientX - start)
      },
      listening,
    )
    return () => listening.abort()
  }, [card])
}
