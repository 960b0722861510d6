/*
 * Works out, from a stack state and an index, the class or inline style of that panel. Leaving
 * comes first, then entering, then the resting shift.
 */
import type { CSSProperties } from 'react'
import { keyOf, MOST_LEVELS, type ShownStack } from './shown-stack.ts'

const SHIFT = 40

/** Where a panel stands and how it gets there: each one that is covered shows an edge to the left. */
export function panelMotion(stack: ShownStack, index: number): { className: string; style: CSSProperties } {
  const { shown, leaving, entering } = stack
  const isTop = index === shown.length - 1
  if (isTop && leaving !== 'none') return { className: 'animate-panel-out', style: {} }
  if (leaving === 'all') {
    // Of three shown, index 1 waits 120 ms and index 0 waits 240 ms. The last is gone after 240 +
    // 280 = 520 ms, just what leaveMs returns, so the cap must be the same in both.
    const delay = 120 * Math.min(shown.length - 1 - index, MOST_LEVELS)
    const transition = `transform 280ms cubic-bezier(0.4, 0, 1, 1) ${delay}ms, opacity 280ms ease ${delay}ms`
    return { className: '', style: { transform: 'translateX(120%)', opacity: 0, transition } }
  }
  if (keyOf(shown[index]!) === entering) return { className: 'animate-panel-in', style: {} }
  // A leaving top no longer counts: of three shown, index 1 gets depth 0 and moves back at once.
  const open = leaving === 'top' ? shown.length - 1 : shown.length
  const depth = Math.min(Math.max(0, open - 1 - index), MOST_LEVELS)
  return {
    className: '',
    style: {
      transform: `translateX(${-SHIFT * depth}px)`,
      transition: `transform 450ms cubic-bezier(0.16, 1, 0.3, 1) ${depth ? 150 : 0}ms`,
    },
  }
}
