/*
 * Keeps the list of local processes in step with the main process and offers the calls that change
 * it. Pushes and the answers to run and stop write to the same list, so each update starts from
 * the current value and matches by id.
 */
import { useEffect, useState } from 'react'
import type { ProcessSnapshot } from '../../../../shared/bridge/processes.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { warnAndFail } from '../../../core/warnings.ts'
import { followState } from '../follow-state.ts'

/** The commands that run on this computer, in the order in which they began; null away from the desktop. */
export function useLocalProcesses() {
  const processes = usePlatform()?.desktop?.processes
  const [list, setList] = useState<ProcessSnapshot[]>([])

  useEffect(
    () => processes && followState('desktop processes list', processes.onChange, processes.list, setList),
    [processes],
  )

  if (!processes) return null
  return {
    list,
    runningCount: list.filter(({ status }) => status === 'running').length,
    async run(command: string, repoId?: string) {
      const started = await processes.run({ command, ...(repoId && { repoId }) })
      // A push may have delivered the new process before this answer; adding it again would show
      // it twice.
      setList((now) => (now.some(({ id }) => id === started.id) ? now : [...now, started]))
      return started
    },
    async stop(id: string) {
      const stopped = await processes.stop(id).catch(warnAndFail('desktop process stop'))
      // Replaced where it stands, so the order of starting holds; an id that is not in the list
      // changes nothing.
      setList((now) => now.map((one) => (one.id === id ? stopped : one)))
    },
    /** The new process comes with the next push. */
    restart: (id: string) => processes.restart(id).catch(warnAndFail('desktop process restart')),
  }
}

export type LocalProcesses = NonNullable<ReturnType<typeof useLocalProcesses>>
