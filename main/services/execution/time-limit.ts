/** Gives up waiting after a time, or when the signal fires: one hanging step must not stop everything that follows it. */
export async function within<Result>(
  ms: number,
  work: Promise<Result>,
  message: string,
  signal?: AbortSignal,
): Promise<Result> {
  let giveUp: (reason: unknown) => void = () => {}
  const limit = new Promise<never>((_, reject) => (giveUp = reject))
  const timer = setTimeout(() => giveUp(new Error(message)), ms)
  const onAbort = () => giveUp(signal?.reason)
  if (signal?.aborted) onAbort()
  signal?.addEventListener('abort', onAbort)
  try {
    return await Promise.race([work, limit])
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', onAbort)
  }
}
