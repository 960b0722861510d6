/*
 * Lets open screens register a reload and runs them all when the top of the scroller is pulled
 * down far enough. The module-wide set links the two hooks: screens add themselves on mount and
 * leave on unmount, and the gesture does nothing while the set is empty.
 */
import { useEffect, useRef, useState, type RefObject, type TouchEvent } from 'react'
import { warnOnFailure } from '../../core/warnings.ts'
import { triggerHaptic } from './device.ts'
import { followTouch } from './touch.ts'

/**
 * Reached after about 156 px of finger travel, as 70 / 0.45 shows.
 */
export const REFRESH_FROM = 70
const LONGEST_PULL = 110
const RESISTANCE = 0.45
const SHORTEST_MS = 600
const LONGEST_MS = 5000

type Reload = () => unknown

/** What the screens that are open load anew. */
const reloads = new Set<RefObject<Reload>>()

/** Has the gesture run this while the screen is open. */
export function usePullToRefresh(reload: Reload) {
  // The set holds this ref, not the function, so a new `reload` on each render needs no new
  // registration and the gesture still calls the latest one.
  const latest = useRef(reload)
  useEffect(() => {
    latest.current = reload
  })
  useEffect(() => {
    reloads.add(latest)
    return () => void reloads.delete(latest)
  }, [])
}

export const pullOffset = (travel: number) => Math.min(LONGEST_PULL, Math.max(0, travel * RESISTANCE))

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms))

/** Long enough to be seen, and never for ever. */
export async function refreshAll() {
  // Calling inside `then` turns a synchronous throw into a rejection, so it is caught like a
  // failed promise and the other reloads go on.
  const running = [...reloads].map(({ current }) =>
    wait(0)
      .then(() => current())
      .catch(warnOnFailure('pull-to-refresh reload')),
  )
  // A reload of 100 ms ends at 600 ms; one of 10 s is given up at 5 s, though it keeps running
  // unseen.
  await Promise.race([Promise.all([wait(SHORTEST_MS), ...running]), wait(LONGEST_MS)])
}

/** A list inside the screen that is scrolled down moves itself. */
function isInScrolledList(target: EventTarget, scroller: Element) {
  for (let element = target as Element | null; element && element !== scroller; element = element.parentElement)
    if (element.scrollTop > 0 && /auto|scroll/.test(getComputedStyle(element).overflowY)) return true
  return false
}

/** Pulling the top of a screen down loads it anew. */
export function usePullGesture(scroller: RefObject<HTMLElement | null>) {
  const [offset, setOffset] = useState(0)
  const [isDragging, setDragging] = useState(false)
  const [isRefreshing, setRefreshing] = useState(false)
  // The touch callbacks keep the `offset` of the render in which the touch began; this ref gives
  // `onEnd` the present one.
  const latest = useRef(0)
  const move = (next: number) => {
    latest.current = next
    setOffset(next)
  }
  const refresh = async () => {
    setRefreshing(true)
    triggerHaptic('medium')
    await refreshAll()
    setRefreshing(false)
    move(0)
  }
  const onTouchStart = (event: TouchEvent) => {
    const element = scroller.current
    if (isRefreshing || reloads.size === 0 || !element || element.scrollTop > 0) return
    if (isInScrolledList(event.target, element)) return
    followTouch(event, {
      isMeant: (dx, dy) => dy > Math.abs(dx) && element.scrollTop <= 0,
      onStart: () => setDragging(true),
      onMove: (_dx, dy) => move(pullOffset(dy)),
      onEnd() {
        setDragging(false)
        if (latest.current < REFRESH_FROM) return move(0)
        // A longer pull settles back to the threshold and waits there until `refresh` moves it to
        // 0.
        move(REFRESH_FROM)
        void refresh()
      },
    })
  }
  return { offset, isDragging, isRefreshing, onTouchStart }
}

export type PullGesture = ReturnType<typeof usePullGesture>
