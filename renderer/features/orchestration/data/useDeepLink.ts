import { useRef, useState } from 'react'
import type { OrchestrationRun } from '../../../api/orchestration.ts'
import { findTarget, isOfOtherRun, readDeepLink, type OrchestrationFocusTarget } from '../logic/deep-link.ts'

interface Where {
  query: URLSearchParams
  projectId: string
  run: OrchestrationRun | null
  /** Everything is read, and no card lies over the run. */
  isReady: boolean
}

/** What the address leads to in the run that is shown. A link is followed once, whatever the run does afterwards. */
export function useDeepLink({ query, projectId, run, isReady }: Where) {
  const [followed, setFollowed] = useState<{ token: string; target: OrchestrationFocusTarget | null } | null>(null)
  const taken = useRef<string>(null)
  const link = readDeepLink(query, projectId)
  if (!link && followed) setFollowed(null)
  if (link && isReady && (followed?.token !== link.token || (followed.target && isOfOtherRun(link, run))))
    setFollowed({ token: link.token, target: findTarget(link, run) })
  return {
    target: followed?.target ?? null,
    isUnavailable: followed !== null && !followed.target,
    takeTarget(token: string) {
      const isNew = taken.current !== token
      taken.current = token
      return isNew
    },
  }
}
