import { dropEarly } from './early-calls.ts'
import { retryDelay } from './pause.ts'

const AFTER_LAST_EVENT_MS = 250
const AFTER_FIRST_EVENT_MS = 1000
/** An answer that got lost on its way does not keep the others waiting for ever. */
const LOST_AFTER_MS = 30_000

/**
 * Decides when to load what events say has changed: one load at a time, and one more for what came meanwhile. An event
 * waits for those right behind it, but never long. Nothing is loaded while the window is hidden, and once when it is
 * seen again. `load` is told whether to drop the load that still runs. Where it rejects, what shows is old: it is loaded
 * again by itself, since the next event may be hours away.
 */
export function createRefresher(load: (isAnew: boolean) => Promise<unknown>) {
  /** Of the events that no load has seen yet. */
  let firstAt: number | undefined
  let lastAt = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let running: Promise<void> | undefined
  let runningSince = 0
  /** In a row. */
  let failures = 0

  function plan() {
    clearTimeout(timer)
    if (firstAt === undefined) return
    const dueAt = running
      ? runningSince + LOST_AFTER_MS
      : Math.min(lastAt + AFTER_LAST_EVENT_MS, firstAt + AFTER_FIRST_EVENT_MS)
    timer = setTimeout(look, Math.max(0, dueAt - performance.now()))
  }
  function look() {
    if (document.hidden) document.addEventListener('visibilitychange', plan, { once: true })
    else void run(running !== undefined)
  }
  function run(isAnew: boolean) {
    clearTimeout(timer)
    firstAt = undefined
    dropEarly()
    runningSince = performance.now()
    const end = (hasFailed: boolean) => {
      // One that a newer load has replaced says nothing.
      if (running !== current) return
      running = undefined
      if (hasFailed) firstAt ??= lastAt = performance.now() + retryDelay(failures++)
      else failures = 0
      plan()
    }
    const current = load(isAnew).then(
      () => end(false),
      () => end(true),
    )
    running = current
    return current
  }

  return {
    /** Something has changed: loads soon. */
    refresh() {
      lastAt = performance.now()
      firstAt ??= lastAt
      plan()
    },
    /** Somebody asks for it: loads at once, whatever is on its way. */
    reload: () => run(true),
  }
}
