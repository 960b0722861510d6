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
  /** A moment's difference is none: whoever begins to look would draw everything twice. */
  const catchUp = () => {
    const passed = Date.now() - get()
    if (passed < 0 || passed >= (unit === 'day' ? untilNext(unit, get()) : 1000)) set(Date.now())
  }
  const wait = () => {
    stop()
    if (document.visibilityState !== 'hidden') timer = setTimeout(tick, untilNext(unit, Date.now()) + 1)
  }
  const tick = () => {
    set(Date.now())
    wait()
  }
  const look = () => {
    if (document.visibilityState !== 'hidden') catchUp()
    wait()
  }
  return {
    get() {
      if (readers === 0) catchUp()
      return get()
    },
    subscribe(listener) {
      const leave = subscribe(listener)
      if (readers++ === 0) {
        document.addEventListener('visibilitychange', look)
        look()
      }
      return () => {
        leave()
        if (--readers > 0) return
        stop()
        document.removeEventListener('visibilitychange', look)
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
