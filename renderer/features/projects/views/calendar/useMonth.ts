import { useEffect, useEffectEvent, useState } from 'react'
import { monthOf, addMonths, type Month } from './month.ts'
import type { IsoDate } from '../../../../ui/dates/iso-date.ts'

const FADE_MS = 150
/** A wheel that turns on and on shows no more than a month in this time. */
const WHEEL_REST_MS = 400
const SMALLEST_TURN = 40

/** The month that is shown, and the way there: the old one fades before the new one comes. */
export function useMonth(today: IsoDate) {
  const [month, setMonth] = useState<Month>(monthOf(today))
  const [next, setNext] = useState<Month | null>(null)
  useEffect(() => {
    if (!next) return
    const timer = setTimeout(() => {
      setMonth(next)
      setNext(null)
    }, FADE_MS)
    return () => clearTimeout(timer)
  }, [next])
  /** Whoever turns back at once stays where they are. */
  const show = (to: Month) => setNext(to === month ? null : to)
  return {
    month,
    leaving: next && (next < month ? ('back' as const) : ('on' as const)),
    turn: (by: number) => show(addMonths(next ?? month, by)),
    showToday: () => show(monthOf(today)),
  }
}

const canScroll = (element: Element, down: boolean) =>
  down ? element.scrollTop + element.clientHeight < element.scrollHeight - 1 : element.scrollTop > 0

/** Turns the wheel into months, but for days with more cards than they show. */
export function useMonthWheel(board: HTMLElement | null, turn: (by: number) => void) {
  const act = useEffectEvent(turn)
  useEffect(() => {
    if (!board) return
    let restsUntil = 0
    const onWheel = ({ deltaY, target, timeStamp }: WheelEvent) => {
      const day = (target as Element).closest('[data-day-cards]')
      if (Math.abs(deltaY) < SMALLEST_TURN || timeStamp < restsUntil || (day && canScroll(day, deltaY > 0))) return
      restsUntil = timeStamp + WHEEL_REST_MS
      act(deltaY > 0 ? 1 : -1)
    }
    board.addEventListener('wheel', onWheel, { passive: true })
    return () => board.removeEventListener('wheel', onWheel)
  }, [board])
}
