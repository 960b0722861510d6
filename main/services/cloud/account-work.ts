import { setTimeout as sleep } from 'node:timers/promises'

/** How long an end waits for the cloud to take what was changed last. */
const LAST_CHANGES_MS = 3_000

/** All that goes on in the name of the signed-in account, and ends with its session. */
export class AccountWork {
  private readonly ends: (() => unknown)[] = []
  private readonly calls = new Set<AbortController>()
  private readonly changes = new Set<Promise<unknown>>()

  /** Names how something that runs on this computer ends; the first that is named ends first. */
  endsWith(...ends: (() => unknown)[]) {
    this.ends.push(...ends)
  }

  /** Every part of the work ends, whatever the others do; the first failure is raised afterwards. */
  async end() {
    const failures: unknown[] = []
    for (const end of this.ends) {
      try {
        await end()
      } catch (error) {
        failures.push(error)
      }
    }
    if (failures.length > 0) throw failures[0]
  }

  /** A call of the page with the session's token; `endCall` once it is over. */
  beginCall(): AbortController {
    const call = new AbortController()
    this.calls.add(call)
    return call
  }

  endCall(call: AbortController) {
    this.calls.delete(call)
  }

  abortCalls() {
    for (const call of this.calls) call.abort()
  }

  /** What the page shows as done, and the cloud has not answered yet. */
  awaitChange(answer: Promise<unknown>) {
    const settle = () => this.changes.delete(answer)
    this.changes.add(answer)
    answer.then(settle, settle)
  }

  isAwaited = (answer: Promise<unknown>) => this.changes.has(answer)

  /** Waits a moment for the cloud to take what was changed last. */
  finishChanges(): Promise<unknown> {
    return Promise.race([Promise.allSettled(this.changes), sleep(LAST_CHANGES_MS, undefined, { ref: false })])
  }
}
