const AFTER_LAST_EVENT_MS = 250
const AFTER_FIRST_EVENT_MS = 1000

/**
 * Decides when to load what events say has changed: one load at a time, and one more for what came meanwhile. An event
 * waits for those right behind it, but never long. Nothing is loaded while the window is hidden, and once when it is
 * seen again.
 */
export function createRefresher(load: () => Promise<unknown>) {
  /** Of the events that no load has seen yet. */
  let firstAt: number | undefined
  let lastAt = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let running: Promise<void> | undefined
  let next: Promise<void> | undefined

  function plan() {
    clearTimeout(timer)
    if (firstAt === undefined || running) return
    const dueAt = Math.min(lastAt + AFTER_LAST_EVENT_MS, firstAt + AFTER_FIRST_EVENT_MS)
    timer = setTimeout(look, Math.max(0, dueAt - performance.now()))
  }
  function look() {
    if (document.hidden) document.addEventListener('visibilitychange', plan, { once: true })
    else if (!running) void run()
  }
  function run() {
    clearTimeout(timer)
    firstAt = undefined
    running = load()
      .then(() => {})
      .finally(() => {
        running = undefined
        plan()
      })
    return running
  }

  return {
    /** Something has changed: loads soon. */
    refresh() {
      lastAt = performance.now()
      firstAt ??= lastAt
      plan()
    },
    /** Somebody asks for it: loads at once, and settles with a load that began after the call. */
    reload(): Promise<void> {
      if (!running) return run()
      const begin = () => {
        next = undefined
        return run()
      }
      return (next ??= running.then(begin, begin))
    },
  }
}
