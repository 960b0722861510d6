import { useEffect, type RefObject } from 'react'
import { useMediaQuery } from '../../../../ui/behaviour/useMediaQuery.ts'
import { isInPortal } from '../../../../ui/behaviour/layers.ts'

interface Turn {
  /** The pointing device scrolls both ways, as fingers on a trackpad do. */
  isNatural: boolean
  deltaX: number
  deltaY: number
  deltaMode: number
  ctrlKey: boolean
  isOutside: boolean
  boardWidth: number
  /** What scrolls up and down under the pointer. */
  list: { canGoUp: boolean; canGoDown: boolean } | null
}

const LINE = 16

/** How far the board goes sideways and the list down; null leaves the turn to the browser. */
export function resolveBoardWheel(turn: Turn): { sideways: number; down: number } | null {
  if (turn.isOutside || turn.ctrlKey) return null
  const unit = [1, LINE, turn.boardWidth][turn.deltaMode] ?? 1
  const [x, y] = [turn.deltaX * unit, turn.deltaY * unit]
  if (turn.isNatural) return Math.abs(x) < 1 ? null : { sideways: x, down: turn.list ? y : 0 }
  if (Math.abs(y) <= Math.abs(x)) return null
  const canList = y < 0 ? turn.list?.canGoUp : turn.list?.canGoDown
  return canList ? null : { sideways: y, down: 0 }
}

function listUnder(target: Element, board: HTMLElement): HTMLElement | null {
  for (let element = target; element !== board && element.parentElement; element = element.parentElement)
    if (/auto|scroll/.test(getComputedStyle(element).overflowY)) return element as HTMLElement
  return null
}

const isApple = /Mac|iPhone|iPad|iPod/.test(navigator.platform)

/** A mouse wheel scrolls the column under the pointer, and at its end the board. */
export function useBoardWheel(ref: RefObject<HTMLElement | null>) {
  const isNatural = useMediaQuery('(pointer: coarse)') || isApple
  useEffect(() => {
    const board = ref.current
    if (!board) return
    const onWheel = (event: WheelEvent) => {
      const list = listUnder(event.target as Element, board)
      const { deltaX, deltaY, deltaMode, ctrlKey } = event
      const way = resolveBoardWheel({
        isNatural,
        deltaX,
        deltaY,
        deltaMode,
        ctrlKey,
        isOutside: isInPortal(event.target),
        boardWidth: board.clientWidth,
        list: list && {
          canGoUp: list.scrollTop > 0,
          canGoDown: list.scrollTop + list.clientHeight < list.scrollHeight - 1,
        },
      })
      if (!way) return
      event.preventDefault()
      board.scrollBy({ left: way.sideways })
      if (way.down) list?.scrollBy({ top: way.down })
    }
    board.addEventListener('wheel', onWheel, { passive: false })
    return () => board.removeEventListener('wheel', onWheel)
  }, [ref, isNatural])
  return isNatural
}
