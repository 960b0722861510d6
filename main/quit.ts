import { setTimeout } from 'node:timers/promises'

const LIMIT_MS = 15_000

/** Something that must end before the program may. */
export interface QuitStep {
  name: string
  end(): unknown
}

/** What quitting would cost, for as long as it costs something. */
export interface QuitQuestion {
  isNeeded(): boolean
  /** Whether the user agrees. */
  ask(): Promise<boolean>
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

interface Quitting {
  question: QuitQuestion
  steps: readonly QuitStep[]
  /** The user prefers to go on. */
  stay(): void
  release(): void
  quit(): void
  limitMs?: number
}

/**
 * Answers each wish to quit: what it would cost is asked first, then the cleanup runs once, and only after it the
 * program really quits.
 */
export function guardQuit({ question, steps, stay, release, quit, limitMs }: Quitting) {
  let state: 'running' | 'asking' | 'cleaning' | 'clean' = 'running'
  const cleanUp = async () => {
    state = 'cleaning'
    await endAll(steps, 'quit', limitMs)
    state = 'clean'
    release()
    quit()
  }
  const ask = async () => {
    state = 'asking'
    const isAgreed = await question.ask()
    // Meanwhile there may have been nothing left to ask about.
    if (state !== 'asking') return
    if (isAgreed) return cleanUp()
    state = 'running'
    stay()
  }
  return {
    onQuit(event: { preventDefault(): void }) {
      if (state === 'clean') return
      event.preventDefault()
      if (state === 'cleaning') return
      if (!question.isNeeded()) void cleanUp()
      else if (state === 'running') void ask()
    },
    /** For the window whose end is the program's: it stands until the user has answered. */
    onClose(event: { preventDefault(): void }) {
      if (state === 'cleaning' || state === 'clean' || !question.isNeeded()) return
      event.preventDefault()
      quit()
    },
  }
}
