import { useEffect, useEffectEvent, useRef } from 'react'
import type { RoomsState } from '../../../api/realtime.ts'

/** Runs when a line that was there before is back. */
export function useReconnect(state: RoomsState | null, work: () => void) {
  const run = useEffectEvent(work)
  const before = useRef<'new' | 'joined' | 'lost'>('new')
  useEffect(() => {
    if (state === 'joined') {
      if (before.current === 'lost') run()
      before.current = 'joined'
    } else if (before.current === 'joined') before.current = 'lost'
  }, [state])
}
