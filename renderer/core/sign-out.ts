const resets = new Set<() => void>()

/** For whatever holds something of the signed-in person: what to forget before another one comes. */
export function registerSignOutReset(reset: () => void) {
  resets.add(reset)
  return () => void resets.delete(reset)
}

export function runSignOutReset() {
  for (const reset of resets) reset()
}
