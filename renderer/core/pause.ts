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

const LOOK_MS = 5_000

/** What the cloud says right after a failure, for which nobody waits long: undefined when it says nothing by then. */
export const lookBriefly = <Found>(look: Promise<Found>): Promise<Found | undefined> =>
  Promise.race([look.catch(() => undefined), pause(LOOK_MS).then(() => undefined)])
