import { useState } from 'react'

const keyOf = (wsSlug: string) => `quillon-roadmap-pin-${wsSlug}`

function read(wsSlug: string) {
  try {
    return localStorage.getItem(keyOf(wsSlug))
  } catch {
    return null
  }
}

/** The project whose roadmap somebody wants to see first. */
export function useRoadmapPin(wsSlug: string) {
  const [pinnedId, setPinned] = useState(() => read(wsSlug))
  const pin = (projectId: string | null) => {
    setPinned(projectId)
    try {
      if (projectId) localStorage.setItem(keyOf(wsSlug), projectId)
      else localStorage.removeItem(keyOf(wsSlug))
    } catch {
      // Full or switched off: the pin lives as long as the page.
    }
  }
  return [pinnedId, pin] as const
}
