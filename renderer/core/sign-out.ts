const resets = new Set<() => void>()

/** For a module that holds something of the signed-in person: what to forget before another one comes. */
export const registerSignOutReset = (reset: () => void) => void resets.add(reset)

export function runSignOutReset() {
  for (const reset of resets) reset()
}
