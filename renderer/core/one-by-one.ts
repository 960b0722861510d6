/**
 * Does one thing after the other for everything that has the same key, also for a screen that was closed meanwhile: an
 * older change never arrives after a newer one. One that failed holds up nothing.
 */
export function oneByOne() {
  const last = new Map<string, Promise<unknown>>()
  return function inTurn<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
    const turn = (last.get(key) ?? Promise.resolve()).then(work)
    const settled = turn
      .catch(() => {})
      .then(() => {
        if (last.get(key) === settled) last.delete(key)
      })
    last.set(key, settled)
    return turn
  }
}
