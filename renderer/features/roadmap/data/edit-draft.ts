import { useState } from 'react'
import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

/** A roadmap that somebody edits and has not saved. */
export interface RoadmapEditDraft {
  mode: 'edit' | 'create'
  phases: RoadmapPhase[]
  /** Of the roadmap that it began with: whatever others saved since then is not to be lost unnoticed. */
  revision?: number | undefined
}

/** Forgotten at sign-out by this name. */
const roadmapEditKey = (projectId: string) => `quillon:roadmap-edit:${projectId}`

const isPhase = (value: unknown) => {
  const { id, name, deliverables } = (value ?? {}) as Partial<RoadmapPhase>
  return typeof id === 'string' && typeof name === 'string' && Array.isArray(deliverables)
}

function isRoadmapEditDraft(value: unknown): value is RoadmapEditDraft {
  const { mode, phases } = (value ?? {}) as Partial<RoadmapEditDraft>
  return (mode === 'edit' || mode === 'create') && Array.isArray(phases) && phases.every(isPhase)
}

/** The unsaved roadmap of a project; it outlives a reload of the window. Null is the end of it. */
export function useRoadmapEditDraft(projectId: string) {
  const key = roadmapEditKey(projectId)
  const [draft, setDraft] = useState(() => readLocalDraft('session', key, isRoadmapEditDraft))
  const change = (next: RoadmapEditDraft | null) => {
    // Here, not in an effect: what the AI proposes may arrive when the person is elsewhere.
    writeLocalDraft('session', key, next)
    setDraft(next)
  }
  return [draft, change] as const
}
