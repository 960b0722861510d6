/** Runs so much work at once; the rest waits for its turn, in order. What takes several places waits for all of them. */
export function createGate(places: number) {
  let free = places
  const waiting: { size: number; start(): void }[] = []
  const proceed = () => {
    for (let next = waiting[0]; next && next.size <= free; next = waiting[0]) {
      waiting.shift()
      free -= next.size
      next.start()
    }
  }
  return async <Result>(work: () => Promise<Result>, size = 1): Promise<Result> => {
    await new Promise<void>((start) => {
      waiting.push({ size, start })
      proceed()
    })
    try {
      return await work()
    } finally {
      free += size
      proceed()
    }
  }
}
