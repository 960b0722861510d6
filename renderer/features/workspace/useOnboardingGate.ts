import { useEffect, useState, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import type { Workspace } from '../../api/workspaces.ts'
import { useAuth } from '../../contexts/auth.tsx'
import type { OnboardingContextValue } from '../../contexts/onboarding.ts'
import { useUpdateSearchParams } from '../../contexts/url-state.ts'
import {
  clearGuidedSetup,
  clearOnboardingDeferral,
  deferOnboarding,
  isOnboardingDeferred,
  markGuidedSetup,
  readGuidedSetup,
  subscribeSetupMemory,
} from '../../core/setup-memory.ts'
import { isOnboardingDue, showsOnboarding } from './logic/onboarding-gate.ts'

/** Opened for one workspace, by itself or by a screen that waits for its end. */
interface Opened {
  workspaceId: string
  onDone?: (() => void) | undefined
}

/** Whether the set-up shows now, and what screens can do about it. */
export function useOnboardingGate(
  orgSlug: string,
  workspace: Workspace,
): OnboardingContextValue & { isShown: boolean } {
  const { user } = useAuth()
  const { pathname, search } = useLocation()
  const updateSearchParams = useUpdateSearchParams()
  const { id: workspaceId, slug: wsSlug } = workspace
  const deferred = useSyncExternalStore(subscribeSetupMemory, () => isOnboardingDeferred(orgSlug, wsSlug))
  const guided = useSyncExternalStore(subscribeSetupMemory, readGuidedSetup)
  const [opened, setOpened] = useState<Opened | null>(null)
  if (opened && opened.workspaceId !== workspaceId) setOpened(null)

  // Once begun it stays until it is closed, also when its last step makes it no longer due.
  const due = isOnboardingDue(user, workspace)
  if (due && !opened) setOpened({ workspaceId })

  const setup = new URLSearchParams(search).get('setup')
  const isRequested = setup === 'guided'
  // Once an address: the mark goes before the address does, and would come back.
  useEffect(() => {
    if (isRequested && readGuidedSetup() === null) markGuidedSetup(orgSlug, wsSlug)
  }, [isRequested, orgSlug, wsSlug])

  const end = () => {
    setOpened(null)
    clearGuidedSetup()
    if (setup === 'guided') updateSearchParams((query) => query.delete('setup'), { replace: true })
    opened?.onDone?.()
  }
  return {
    isShown: showsOnboarding({
      pathname,
      setup,
      deferred,
      guided,
      due,
      here: `${orgSlug}/${wsSlug}`,
      opened: opened !== null,
    }),
    open(onDone) {
      clearOnboardingDeferral(orgSlug, wsSlug)
      setOpened({ workspaceId, onDone })
    },
    close: end,
    defer() {
      deferOnboarding(orgSlug, wsSlug)
      end()
    },
  }
}
