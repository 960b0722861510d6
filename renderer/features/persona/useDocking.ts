import { useEffect } from 'react'
import { emitPellEvent } from '../../core/persona.ts'

/**
 * Sends her to her place in the chat when the host goes. The top bar may not be drawn yet: she looks for it until it is.
 * Another host may take over while she is on her way, as the set-up does after the sign-in.
 */
export function useDocking(isLeaving: boolean) {
  useEffect(() => {
    if (!isLeaving) return
    let pending = 0
    const look = () => {
      const box = document.querySelector('[data-pell-dock-cible]')?.getBoundingClientRect()
      if (!box?.width) {
        pending = requestAnimationFrame(look)
        return
      }
      emitPellEvent('dock', { x: box.left + box.width / 2, y: box.top + box.height / 2 })
    }
    look()
    return () => {
      cancelAnimationFrame(pending)
      emitPellEvent('undock')
    }
  }, [isLeaving])
}
