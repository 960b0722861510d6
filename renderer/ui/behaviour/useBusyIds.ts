import { useState } from 'react'

/** Which of several things are being worked on, for the buttons beside each. */
export function useBusyIds() {
  const [ids, setIds] = useState<readonly string[]>([])
  return {
    isBusy: (id: string) => ids.includes(id),
    /** Marks the thing until the work has settled. */
    async during<Result>(id: string, work: () => Promise<Result>): Promise<Result> {
      setIds((now) => [...now, id])
      return work().finally(() => setIds((now) => now.toSpliced(now.indexOf(id), 1)))
    },
  }
}
