/*
 * Connects a component to the bridge's update service. Snapshots come in through followState and
 * as the answers to check and download, and all of them land in the same state. Each component
 * that calls the hook has its own copy of that state.
 */
import { useEffect, useState } from 'react'
import type { DesktopUpdateSnapshot } from '../../../../shared/bridge/updates.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { warnOnFailure } from '../../../core/warnings.ts'
import { followState } from '../follow-state.ts'

/** How the program's own update stands, and the steps to take; null where the program can't update itself. */
export function useDesktopUpdates() {
  const updates = usePlatform()?.desktop?.updates
  const [snapshot, setSnapshot] = useState<DesktopUpdateSnapshot | null>(null)

  useEffect(
    () => updates && followState('desktop update snapshot', updates.onSnapshot, updates.snapshot, setSnapshot),
    [updates],
  )

  if (!updates) return null
  return {
    snapshot,
    // The answer is stored directly, and a rejection only leads to a warning. Install below brings
    // no snapshot, so only its failure is handled.
    check: () => void updates.check().then(setSnapshot, warnOnFailure('desktop update check')),
    download: () => void updates.download().then(setSnapshot, warnOnFailure('desktop update download')),
    install: () => void updates.install().catch(warnOnFailure('desktop update install')),
  }
}

export type DesktopUpdates = NonNullable<ReturnType<typeof useDesktopUpdates>>

/**
 * A missing percentage counts as 0.
 */
export const wholePercent = ({ percent = 0 }: DesktopUpdateSnapshot) => Math.round(percent)
