const waiting = new Map<string, string>()

/**
 * Does something that the cloud must do once. When it fails, the next try of the same thing has the same key, since only
 * the answer may have been lost.
 */
export async function withRetryKey<Result>(thing: string, work: (key: string) => Promise<Result>): Promise<Result> {
  const key = waiting.get(thing) ?? crypto.randomUUID()
  waiting.set(thing, key)
  const result = await work(key)
  waiting.delete(thing)
  return result
}
