import type { RoadmapPhase } from '../../../api/roadmap.ts'
import { storesByPlace } from '../../../core/kept-stores.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

/** A roadmap that somebody edits and has not saved. */
export interface RoadmapEditDraft {
  mode: 'edit' | 'create'
  phases: RoadmapPhase[]
  /** Of the roadmap that it began with: whatever others saved since then is not to be lost unnoticed. */
  revision?: number | undefined
}

/** Forgotten at sign-out by this name. */
const roadmapEditKey = (projectId: string) => `quillon:roadmap-edit:${projectId}` as const

const isPhase = (value: unknown) => {
  const { id, name, deliverables } = (value ?? {}) as Partial<RoadmapPhase>
  return typeof id === 'string' && typeof name === 'string' && Array.isArray(deliverables)
}

function isRoadmapEditDraft(value: unknown): value is RoadmapEditDraft {
  const { mode, phases } = (value ?? {}) as Partial<RoadmapEditDraft>
  return (mode === 'edit' || mode === 'create') && Array.isArray(phases) && phases.every(isPhase)
}

/** The unsaved roadmap of a project; it outlives a reload of the window. */
export const editDraftOf = storesByPlace((projectId) =>
  readLocalDraft('session', roadmapEditKey(projectId), isRoadmapEditDraft),
)

/** Null is the end of it. */
export function changeEditDraft(projectId: string, next: RoadmapEditDraft | null) {
  writeLocalDraft('session', roadmapEditKey(projectId), next)
  editDraftOf(projectId).set(next)
}
