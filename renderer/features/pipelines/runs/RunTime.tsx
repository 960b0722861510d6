import { useEffect, useState } from 'react'
import type { PipelineTestState } from '../test-run/state.ts'
import { formatSeconds } from './formats.ts'

/** The time of a run. It alone is drawn again while the time goes on. */
export function RunTime({ startedAt, duration }: Pick<PipelineTestState, 'startedAt' | 'duration'>) {
  const [now, setNow] = useState(Date.now)
  const isCounting = duration === null && startedAt !== null
  const passed = duration ?? (startedAt === null ? 0 : Math.max(0, now - startedAt))
  // Nobody reads tenths behind minutes, and a run may wait for days.
  const isLong = passed > 60_000
  useEffect(() => {
    if (!isCounting) return
    const timer = setInterval(
      () => {
        if (!document.hidden) setNow(Date.now())
      },
      isLong ? 1000 : 100,
    )
    return () => clearInterval(timer)
  }, [isCounting, isLong])
  return <span className="tabular-nums">{formatSeconds(passed)}</span>
}
