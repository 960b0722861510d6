/** Waits that long, or until the signal ends it. */
export const pause = (ms: number, signal?: AbortSignal) =>
  new Promise<void>((done) => {
    if (signal?.aborted) return done()
    const end = () => {
      clearTimeout(timer)
      signal?.removeEventListener('abort', end)
      done()
    }
    const timer = setTimeout(end, ms)
    signal?.addEventListener('abort', end)
  })

/** How long after so many failures in a row something is tried again by itself. */
export const retryDelay = (failures: number) => Math.min(5000 * 2 ** failures, 60_000)

const LOOK_MS = 5_000

/** What the cloud says right after a failure, for which nobody waits long: undefined when it says nothing by then. */
export const lookBriefly = <Found>(look: Promise<Found>): Promise<Found | undefined> =>
  Promise.race([look.catch(() => undefined), pause(LOOK_MS).then(() => undefined)])
