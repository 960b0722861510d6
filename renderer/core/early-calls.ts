import { registerSignOutReset } from './sign-out.ts'

/** Whoever comes later wants something newer. */
const FRESH_MS = 10_000

const answers = new Map<string, Promise<Response>>()
registerSignOutReset(() => answers.clear())

/** Asks the cloud before the screen that needs it has loaded. Each answer serves whoever asks first. */
export function askEarly(paths: readonly string[], ask: (path: string) => Promise<Response>) {
  for (const path of paths) {
    const answer = ask(path)
    // Whoever takes it is told.
    answer.catch(() => {})
    answers.set(path, answer)
  }
  setTimeout(() => answers.clear(), FRESH_MS)
}

/** What was asked before something changed may be outdated. */
export const dropEarly = () => answers.clear()

export function takeEarly(path: string): Promise<Response> | undefined {
  const answer = answers.get(path)
  answers.delete(path)
  return answer
}
