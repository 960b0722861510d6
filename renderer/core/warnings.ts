/** For calls that nobody waits for: the failure is worth a line in the console, not a message to the person. */
export const warnFailure = (what: string, error: unknown) => console.warn(`[Quillon] ${what} failed`, error)

export const warnOnFailureReturn =
  <Value>(what: string, value: Value) =>
  (error: unknown): Value => {
    warnFailure(what, error)
    return value
  }

export const warnOnFailure = (what: string) => warnOnFailureReturn(what, undefined)
export const warnOnFailureReturnNull = (what: string) => warnOnFailureReturn(what, null)
export const warnOnFailureReturnEmpty = (what: string) => warnOnFailureReturn<never[]>(what, [])

/** For what goes on without the answer, but has to know that there is none. */
export const warnAndFail = (what: string) => (error: unknown) => {
  warnFailure(what, error)
  throw error
}
