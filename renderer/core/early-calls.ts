import { registerSignOutReset } from './sign-out.ts'

/** Whoever comes later wants something newer. */
const FRESH_MS = 10_000

const answers = new Map<string, Promise<Response>[]>()
registerSignOutReset(() => answers.clear())

/**
 * Asks the cloud before the screen that needs it has loaded. Each answer serves whoever asks first, or as many as the
 * path is named times. A failure serves only those who wait for it already: whoever comes later tries again.
 */
export function askEarly(paths: readonly string[], ask: (path: string) => Promise<Response>) {
  for (const path of new Set(paths)) {
    const answer = ask(path)
    const copies = paths.filter((one) => one === path).map(() => answer.then((response) => response.clone()))
    // Whoever takes one is told.
    for (const copy of copies) copy.catch(() => {})
    answers.set(path, copies)
    const forget = () => void copies.splice(0)
    answer.then(({ ok }) => ok || forget(), forget)
  }
  setTimeout(() => answers.clear(), FRESH_MS)
}

/** What was asked before something changed, or before somebody reads again, may be outdated. */
export const dropEarly = () => answers.clear()

export function takeEarly(path: string): Promise<Response> | undefined {
  return answers.get(path)?.shift()
}
