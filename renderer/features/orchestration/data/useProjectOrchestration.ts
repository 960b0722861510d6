import { useEffect, useState } from 'react'
import { useStore } from '../../../core/store.ts'
import { orchestrationOf } from './run-store.ts'

/** The run of a project and what it could be made of. A project keeps its own: mount it anew for another one. */
export function useProjectOrchestration(orgSlug: string, wsSlug: string, projectId: string) {
  const [location] = useState({ orgSlug, wsSlug, projectId })
  const [{ state, load, refresh, mutate, follow }] = useState(() => orchestrationOf(location))
  useEffect(follow, [follow])
  return { ...useStore(state), location, load, refresh, mutate }
}

export type ProjectOrchestration = ReturnType<typeof useProjectOrchestration>
