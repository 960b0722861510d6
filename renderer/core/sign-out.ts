const resets = new Set<() => void>()

/** What a person has typed and not sent is kept under these names, by code that may not have been loaded since. */
const UNSENT = [
  'quillon.draft.',
  'quillon:new-project-brief:',
  'quillon:framing-edit:',
  'quillon:orchestration-mandate:',
  'quillon:roadmap-edit:',
  'quillon_onboarding_session:',
]

function forgetUnsent() {
  for (const area of ['localStorage', 'sessionStorage'] as const)
    try {
      const storage = globalThis[area]
      for (const key of Object.keys(storage)) if (UNSENT.some((name) => key.startsWith(name))) storage.removeItem(key)
    } catch {
      // Switched off, it holds nothing.
    }
}

/** For whatever holds something of the signed-in person: what to forget before another one comes. */
export function registerSignOutReset(reset: () => void) {
  resets.add(reset)
  return () => void resets.delete(reset)
}

export function runSignOutReset() {
  forgetUnsent()
  for (const reset of resets) reset()
}
