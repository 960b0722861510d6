const LIMIT_MS = 15_000

/** Something that must end before the program may. */
export interface QuitStep {
  name: string
  end(): unknown
}

/** Ends everything side by side. A failure or a slow step is logged by name and holds nobody up. */
export async function endAll(steps: readonly QuitStep[], occasion: string, limitMs = LIMIT_MS) {
  const endOne = async ({ name, end }: QuitStep) => {
    const slow = setTimeout(
      () => console.warn(`[desktop] ${name} did not end within ${limitMs} ms: going on without it.`),
      limitMs,
    )
    try {
      await end()
    } catch (error) {
      console.warn(`[desktop] Local runner cleanup during ${occasion} failed: ${(error as Error).message}`)
    } finally {
      clearTimeout(slow)
    }
  }
  const limit = new Promise((done) => setTimeout(done, limitMs + 10).unref())
  await Promise.race([Promise.all(steps.map(endOne)), limit])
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
