import { text } from '../core/i18n.ts'
import { callJson, workspaceApiPath, streamEvents } from './client.ts'
import { filling, fillParts } from './plain-parts.ts'
import { isShortened, isWholeFor, noteReading, refuseReadInPart, soundRows, unexpected } from './sound-replies.ts'

export interface RoadmapDeliverable {
  id: string
  title: string
  description?: string
  priority?: 'low' | 'medium' | 'high'
}
export interface RoadmapPhase {
  id: string
  name: string
  description: string
  estimatedDuration: string
  deliverables: RoadmapDeliverable[]
}
export interface ProjectRoadmap {
  phases: RoadmapPhase[]
  /** The version that a save must quote. */
  revision?: number
  phaseColumnMap?: Record<string, string>
}

export type RoadmapStage = 'open' | 'in_progress' | 'delivered' | 'accepted' | 'cancelled'
/** Cancelled cards do not count. */
export type StageCounts = Record<'accepted' | 'delivered' | 'inProgress' | 'open', number>

export interface RoadmapProgressCard {
  id: string
  number: number | null
  title: string
  archived: boolean
  stage: RoadmapStage
}
export interface RoadmapProgress {
  acceptedPercent: number | null
  /** The phase on which the work stands, from clouds that say so. */
  focusPhaseId?: string | null
  globalProgress: number
  counts: StageCounts
  coverage: { linkedCards: number; totalCards: number; unlinkedCards: number; danglingLinks: number }
  phases: {
    phaseId: string
    acceptedPercent: number | null
    done: number
    total: number
    /** How much of it is done, in percent. */
    progress: number
    counts: StageCounts
    deliverables: { deliverableId: string; cards: RoadmapProgressCard[]; counts: StageCounts }[]
  }[]
  /** Missing where there are none. */
  unlinkedCards?: RoadmapProgressCard[]
  unlinkedHasMore: boolean
}

/** Positions count from 0. */
export interface PhaseTracking {
  currentPhaseIndex: number
  executedPhases: number[]
}

export interface CardLinkItem {
  cardId: string
  /** Null takes the card off its deliverable. */
  deliverableId: string | null
  /** The link as the editor saw it. */
  expectedDeliverableId: string | null
}
export interface CardLinkReply {
  results: { cardId: string; outcome: string; message?: string }[]
}

/** How the opening of the next phase stands. */
export interface UnlockStatus {
  status: 'idle' | 'running' | 'completed' | 'error'
  eventIndex: number
  phaseName?: string
}

const nameOf = (...place: string[]) => `roadmap ${place.join('/')}`
const isNamed = isWholeFor({ texts: ['name'] })
const isWholePhase = isWholeFor({ lists: ['deliverables'], texts: ['id', 'name', 'deliverables.title'] })
const fillDeliverable = filling<RoadmapDeliverable>({ title: '—' })

/** A phase that lacks something keeps its place, by which others name it. Says whether it came whole. */
function readPhase(phase: RoadmapPhase, at: number) {
  if (phase.deliverables === undefined) phase.deliverables = []
  const isWhole = isWholePhase(phase) && !isShortened(phase, 'deliverables')
  fillParts(phase, { id: `phase ${at + 1}`, name: '—', deliverables: [] })
  phase.deliverables.forEach(fillDeliverable)
  return isWhole
}

export async function getProjectRoadmap(orgSlug: string, wsSlug: string, projectId: string) {
  const failed = 'api.projects.fetchRoadmapError'
  const roadmap = await callJson<ProjectRoadmap>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/roadmap`,
    failed,
    { lists: ['phases'] },
  )
  const { phases } = roadmap
  if (phases.length && !phases.some(isNamed)) throw unexpected(failed)
  const areWhole = phases.map(readPhase)
  noteReading(nameOf(orgSlug, wsSlug, projectId), isShortened(roadmap, 'phases') || areWhole.includes(false))
  return roadmap
}

/** What is missing in a roadmap would also be missing in the one that is saved when its edit ends. */
export const refuseEditInPart = (orgSlug: string, wsSlug: string, projectId: string) =>
  refuseReadInPart(nameOf(orgSlug, wsSlug, projectId), 'api.projects.fetchRoadmapError')

/** Refused when somebody saved a newer revision meanwhile. */
export async function saveProjectRoadmap(
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  roadmap: { phases: RoadmapPhase[]; expectedRevision: number | undefined },
) {
  refuseReadInPart(nameOf(orgSlug, wsSlug, projectId), 'api.projects.saveRoadmapError')
  const saved = await callJson<ProjectRoadmap>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/roadmap`,
    'api.projects.saveRoadmapError',
    {
      json: roadmap,
      // An answer that says only that it is stored means these.
      plain: { phases: roadmap.phases },
      refusal: (_, status) => (status === 409 ? new Error(text('roadmapView.revisionConflict')) : undefined),
    },
  )
  saved.phases.forEach(readPhase)
  return saved
}

/** Fails when one link was refused, although others may have been made: read the progress again either way. */
export async function linkRoadmapCards(orgSlug: string, wsSlug: string, projectId: string, items: CardLinkItem[]) {
  const reply = await callJson<CardLinkReply>(
    'PUT',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/roadmap/card-links`,
    'roadmapView.linkError',
    { json: { items } },
  )
  const failed = reply.results.find(({ outcome }) => outcome === 'conflict' || outcome === 'rejected')
  if (failed?.outcome === 'conflict') throw new Error(text('roadmapView.linkConflict'))
  if (failed) throw new Error(failed.message || text('roadmapView.linkError'))
  return reply
}

export async function generateProjectRoadmap(orgSlug: string, wsSlug: string, projectId: string, feedback?: string) {
  const proposed = await callJson<ProjectRoadmap>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/generate-roadmap`,
    'api.projects.generateRoadmapError',
    { isLong: true, json: { feedback }, lists: ['phases'] },
  )
  proposed.phases.forEach(readPhase)
  return proposed
}

export const getProjectPhaseTracking = (orgSlug: string, wsSlug: string, projectId: string) =>
  callJson<PhaseTracking>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/phase-tracking`,
    'api.projects.fetchPhaseTrackingError',
    { lists: ['executedPhases?'], plain: { executedPhases: [] } },
  )

/** A phase whose cards can't be read is left out: what has none may be removed. */
export async function getProjectRoadmapProgress(orgSlug: string, wsSlug: string, projectId: string) {
  const address = workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/roadmap-progress`
  const failed = 'api.projects.fetchRoadmapProgressError'
  const progress = await callJson<RoadmapProgress>('GET', address, failed, { lists: ['phases', 'unlinkedCards?'] })
  return {
    ...progress,
    phases: soundRows(progress.phases, failed, { lists: ['deliverables', 'deliverables.cards'] }),
  }
}

export const streamUnlockNextPhase = (orgSlug: string, wsSlug: string, projectId: string) =>
  streamEvents(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/unlock-next-phase`,
    'api.projects.unlockPhaseError',
  )

export const getUnlockNextPhaseStatus = (orgSlug: string, wsSlug: string, projectId: string) =>
  callJson<UnlockStatus>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/unlock-next-phase/status`,
    'api.projects.fetchUnlockStatusError',
  )
