import { useEffect, useState } from 'react'
import type { ProcessSnapshot } from '../../../../shared/bridge/processes.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { warnAndFail, warnOnFailure } from '../../../core/warnings.ts'

/** The commands that run on this computer, in the order in which they began; null away from the desktop. */
export function useLocalProcesses() {
  const processes = usePlatform()?.desktop?.processes
  const [list, setList] = useState<ProcessSnapshot[]>([])

  useEffect(() => {
    if (!processes) return
    let isOver = false
    const stop = processes.onChange((pushed) => {
      isOver = true
      setList(pushed)
    })
    processes.list().then((first) => {
      // What was pushed meanwhile is newer.
      if (!isOver) setList(first)
    }, warnOnFailure('desktop processes list'))
    return () => {
      isOver = true
      stop()
    }
  }, [processes])

  if (!processes) return null
  return {
    list,
    runningCount: list.filter(({ status }) => status === 'running').length,
    async run(command: string, repoId?: string) {
      const started = await processes.run({ command, ...(repoId && { repoId }) })
      setList((now) => (now.some(({ id }) => id === started.id) ? now : [...now, started]))
      return started
    },
    async stop(id: string) {
      const stopped = await processes.stop(id).catch(warnAndFail('desktop process stop'))
      setList((now) => now.map((one) => (one.id === id ? stopped : one)))
    },
    /** The new process comes with the next push. */
    restart: (id: string) => processes.restart(id).catch(warnAndFail('desktop process restart')),
  }
}

export type LocalProcesses = NonNullable<ReturnType<typeof useLocalProcesses>>
