/**
 * Delivers events one at a time in the order in which they came, without making the reader of the output wait. A failed
 * delivery holds nobody up; `flush` waits for all of them and answers with the first failure.
 */
export function createLocalRunnerEventQueue<Event>(onEvent: (event: Event) => Promise<void>) {
  let tail = Promise.resolve()
  let failure: { error: unknown } | undefined
  return {
    emit(event: Event) {
      tail = tail
        .then(() => onEvent(event))
        .catch((error: unknown) => {
          failure ??= { error }
        })
    },
    async flush() {
      await tail
      return failure
    },
  }
}

/** Answers true the first `limit` times. */
export function eventBudget(limit: number): () => boolean {
  let left = limit
  return () => left > 0 && left-- > 0
}
