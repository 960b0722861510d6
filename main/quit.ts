import { setTimeout } from 'node:timers/promises'

const LIMIT_MS = 15_000

/** Something that must end before the program may. */
export interface QuitStep {
  name: string
  end(): unknown
}

/** Ends everything side by side. A failure or a slow step is logged by name and holds nobody up. */
export async function endAll(steps: readonly QuitStep[], occasion: string, limitMs = LIMIT_MS) {
  const endOne = async ({ name, end }: QuitStep) => {
    const ended = (async () => end())().then(
      () => true,
      (error: Error) => {
        console.warn(`[desktop] Local runner cleanup during ${occasion} failed: ${error.message}`)
        return true
      },
    )
    if (await Promise.race([ended, setTimeout(limitMs, false, { ref: false })])) return
    console.warn(`[desktop] ${name} did not end within ${limitMs} ms: going on without it.`)
  }
  await Promise.all(steps.map(endOne))
}

/** Answers each wish to quit: the first one begins the cleanup, and only after it the program really quits. */
export function quitAfter(steps: readonly QuitStep[], release: () => void, quit: () => void, limitMs = LIMIT_MS) {
  let state: 'running' | 'cleaning' | 'clean' = 'running'
  return (event: { preventDefault(): void }) => {
    if (state === 'clean') return
    event.preventDefault()
    if (state === 'cleaning') return
    state = 'cleaning'
    void endAll(steps, 'quit', limitMs).then(() => {
      state = 'clean'
      release()
      quit()
    })
  }
}
