/*
 * Runs the timers of an open panel: one delayed connection attempt, and light and full refreshes
 * at a pace set by `active`.
 */
import { useEffect } from 'react'
import { warnOnFailure } from '../../../core/warnings.ts'
import type { RunnerPanel } from './runner-panel.ts'

const FULL_AFTER_MS = 75
const CONNECT_AFTER_MS = 250
const PACES = {
  active: { light: 5000, full: 60_000 },
  idle: { light: 15_000, full: 120_000 },
}

/** Keeps an open panel current: more often while missions run here. */
export function usePanelTimers(panel: RunnerPanel, active: boolean, workspaceId: string | undefined) {
  useEffect(() => {
    const timer = setTimeout(() => void panel.ensureConnections(), CONNECT_AFTER_MS)
    return () => clearTimeout(timer)
  }, [panel])

  // A change of panel, activity or workspace clears all three timers and starts over with an
  // immediate light refresh. The catalogue follows 75 ms later, so the quick answer doesn't wait
  // for it.
  useEffect(() => {
    const refresh = (includeCatalog: boolean) => () =>
      void panel.refresh({ includeCatalog }).catch(warnOnFailure('desktop runner refresh'))
    const pace = active ? PACES.active : PACES.idle
    refresh(false)()
    const first = setTimeout(refresh(true), FULL_AFTER_MS)
    const light = setInterval(refresh(false), pace.light)
    const full = setInterval(refresh(true), pace.full)
    return () => {
      clearTimeout(first)
      clearInterval(light)
      clearInterval(full)
    }
  }, [panel, active, workspaceId])
}
