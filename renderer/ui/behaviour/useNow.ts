import { createStore, useStore, type Store } from '../../core/store.ts'

const UNITS = { second: 1000, minute: 60_000, day: 0 }
export type ClockUnit = keyof typeof UNITS

/** How long until the unit's next tick. A day ends at this computer's midnight. */
function untilNext(unit: ClockUnit, now: number) {
  if (unit !== 'day') return UNITS[unit] - (now % UNITS[unit])
  return new Date(now).setHours(24, 0, 0, 0) - now
}

/** Ticks while somebody looks: a hidden window catches up when it is seen again. */
function createClock(unit: ClockUnit): Pick<Store<number>, 'get' | 'subscribe'> {
  const { get, set, subscribe } = createStore(Date.now())
  let readers = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  const start = () => {
    stop()
    if (document.visibilityState === 'hidden') return
    const now = Date.now()
    set(now)
    timer = setTimeout(start, untilNext(unit, now) + 1)
  }
  return {
    get,
    subscribe(listener) {
      const leave = subscribe(listener)
      if (readers++ === 0) {
        document.addEventListener('visibilitychange', start)
        start()
      }
      return () => {
        leave()
        if (--readers > 0) return
        stop()
        document.removeEventListener('visibilitychange', start)
      }
    },
  }
}

const clocks = { second: createClock('second'), minute: createClock('minute'), day: createClock('day') }

/**
 * The present time in milliseconds, which changes every second, minute or day. What a component draws from
 * `Date.now()` would stand still: the compiler remembers it.
 */
export const useNow = (unit: ClockUnit) => useStore(clocks[unit])
