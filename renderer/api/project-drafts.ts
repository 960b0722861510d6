/*
 * Takes a project draft from its first framing through rounds of questions and a roadmap to the
 * project that is built from it. Loaded drafts go through `fillDraft`, which puts empty lists and
 * texts where a draft has none, so that readers can loop without checking. Most steps are single
 * requests that answer with JSON. Refining hands back the raw reply for its caller to read,
 * whereas executing yields events that are already parsed.
 */
import { UserFacingError } from '../core/errors.ts'
import { text } from '../core/i18n.ts'
import { call, callJson, callJsonOrNull, callList, workspaceApiPath, request, streamEvents } from './client.ts'
import { filling, fillParts } from './plain-parts.ts'
import type { ReadinessAssessment, RefinementRound, RefiningAnswers, RefiningQuestion } from './refining.ts'
import type { RoadmapPhase } from './roadmap.ts'

export interface WizardFraming {
  name: string
  description: string
  contextDocuments: string[]
}

/** A new project that the AI helps to frame. */
export interface ProjectDraft {
  id: string
  /** Once a project was created from it. */
  projectId?: string | null
  framing: WizardFraming
  refinementRounds: RefinementRound[]
  currentReadiness: ReadinessAssessment | null
  recommendedRounds: number
  maxRounds: number
  /**
   * Null until there is one; `fillDraft` leaves it null and does not make an empty roadmap.
   */
  roadmap: { phases: RoadmapPhase[] } | null
  status: 'framing' | 'refining' | 'ready_for_roadmap' | 'roadmap' | 'generating' | 'completed'
  aiProcessing: boolean
  updatedAt: string
}

/**
 * The framing fields stand at the top level here, while a `ProjectDraft` keeps them under
 * `framing`.
 */
export interface NewDraft extends WizardFraming {
  projectId?: string
  deadline?: string | null
  teamMembers?: { name: string; jobTitle?: string | null; role: string }[]
}

/**
 * Every field may be missing, and `refineProjectDraft` sends `{}` when there is no request at all.
 */
export interface DraftRefineRequest {
  answers?: RefiningAnswers
  forceGenerate?: boolean
  continueRefining?: boolean
}

/**
 * The status type is taken from `ProjectDraft`, so a new stage has to be added in one place.
 */
export interface DraftStatus {
  aiProcessing: boolean
  status: ProjectDraft['status']
}

/**
 * Paths to the lists inside a draft, shared by the three calls that load drafts. A list added to
 * `ProjectDraft` may need an entry here as well as a default in `fillDraft`.
 */
const LISTS = ['framing.contextDocuments?', 'refinementRounds?', 'roadmap.phases?', 'roadmap.phases.deliverables?']
const fillPhase = filling<RoadmapPhase>({ deliverables: [] })
const fillDeliverable = filling<RoadmapPhase['deliverables'][number]>({ title: '' })
const fillRound = filling<RefinementRound>({ questions: [], answers: {} })
/** One that was only begun may come without rounds and phases, and a round that nobody has answered without answers. */
export function fillDraft(draft: ProjectDraft): ProjectDraft {
  // Without a roadmap there is nothing to fill, and the empty array just lets the loop below run
  // zero times.
  const phases = draft.roadmap ? fillParts(draft.roadmap, { phases: [] }).phases : []
  // The phase is filled first: a phase without `deliverables` would otherwise make `forEach`
  // throw.
  for (const phase of phases) fillPhase(phase).deliverables.forEach(fillDeliverable)
  // What the fillers return is not put back into the draft, so this relies on them writing into
  // the objects they are given.
  fillParts(draft, { refinementRounds: [] }).refinementRounds.forEach(fillRound)
  return draft
}

export async function listProjectDrafts(orgSlug: string, wsSlug: string) {
  const address = workspaceApiPath(orgSlug, wsSlug)`/project-drafts`
  const drafts = await callList<ProjectDraft>('GET', address, 'api.drafts.loadDraftsFailed', { lists: LISTS })
  return drafts.map(fillDraft)
}

/** The draft that a project came from, or null. */
export async function getProjectDraftByProject(orgSlug: string, wsSlug: string, projectId: string) {
  const address = workspaceApiPath(orgSlug, wsSlug)`/project-drafts/by-project/${projectId}`
  const draft = await callJsonOrNull<ProjectDraft>('GET', address, 'api.drafts.loadDraftFailed', { lists: LISTS })
  // Null passes straight through, because `fillDraft` reads properties of its argument.
  return draft && fillDraft(draft)
}

export const createProjectDraft = (orgSlug: string, wsSlug: string, draft: NewDraft) =>
  callJson<ProjectDraft>('POST', workspaceApiPath(orgSlug, wsSlug)`/project-drafts`, 'api.drafts.createDraftFailed', {
    json: draft,
  })

export async function getProjectDraft(orgSlug: string, wsSlug: string, draftId: string) {
  const address = workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}`
  // Asks for more than the other loading calls: the name and description must be texts, since the
  // framing is later saved as one piece by `saveProjectDraftFraming`.
  const draft = await callJson<ProjectDraft>('GET', address, 'api.drafts.loadDraftFailed', {
    lists: LISTS,
    texts: ['framing.name', 'framing.description'],
    isSavedWhole: true,
  })
  return fillDraft(draft)
}

export const deleteProjectDraft = (orgSlug: string, wsSlug: string, draftId: string) =>
  call('DELETE', workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}`, 'api.drafts.deleteDraftFailed')

/**
 * Sends the complete framing, so a caller that changes the name has to pass the current
 * description and documents along.
 */
export const saveProjectDraftFraming = (orgSlug: string, wsSlug: string, draftId: string, framing: WizardFraming) =>
  callJson<ProjectDraft>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/framing`,
    'wizard.error.saveBrief',
    { json: framing },
  )

/** Answers with the reply itself: its reader follows the event stream in it. */
export const refineProjectDraft = (
  orgSlug: string,
  wsSlug: string,
  draftId: string,
  body?: DraftRefineRequest,
  signal?: AbortSignal,
) =>
  request(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/refine`,
    'api.drafts.refineDraftFailed',
    {
      json: body ?? {},
      signal,
    },
  )

/**
 * Tells whether the AI is still at work and which stage the draft is in, without loading its
 * rounds and roadmap.
 */
export const getProjectDraftStatus = (orgSlug: string, wsSlug: string, draftId: string) =>
  callJson<DraftStatus>(
    'GET',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/status`,
    'api.drafts.loadStatusFailed',
  )

/**
 * `followUpQuestions` may be missing from the reply, so callers have to treat that like no
 * questions.
 */
export const submitProjectDraftVision = (
  orgSlug: string,
  wsSlug: string,
  draftId: string,
  vision: { answers: RefiningAnswers; isFollowUp: boolean },
) =>
  callJson<{ followUpQuestions?: RefiningQuestion[] }>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/submit-vision`,
    'api.drafts.submitVisionFailed',
    { isLong: true, json: vision },
  )

/**
 * Sends no body: the draft is named by the address alone. `isLong` marks it as a slow request, as
 * with the vision above and the new attempt below.
 */
export const generateProjectDraftRoadmap = (orgSlug: string, wsSlug: string, draftId: string) =>
  callJson<ProjectDraft>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/generate-roadmap`,
    'api.drafts.generateRoadmapFailed',
    { isLong: true },
  )

/**
 * Differs from the first generation by carrying `feedback`, the words that say what should change.
 */
export const regenerateProjectDraftRoadmap = (orgSlug: string, wsSlug: string, draftId: string, feedback: string) =>
  callJson<ProjectDraft>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/regenerate-roadmap`,
    'api.drafts.regenerateRoadmapFailed',
    { isLong: true, json: { feedback } },
  )

/**
 * The roadmap object is the body itself, so `phases` stands at its top level, and the caller
 * passes the whole list.
 */
export const saveProjectDraftRoadmap = (
  orgSlug: string,
  wsSlug: string,
  draftId: string,
  roadmap: { phases: RoadmapPhase[] },
) =>
  callJson<ProjectDraft>(
    'PATCH',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/roadmap`,
    'api.drafts.saveRoadmapFailed',
    { json: roadmap },
  )

export const revertProjectDraftToRefining = (orgSlug: string, wsSlug: string, draftId: string) =>
  callJson<ProjectDraft>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/revert-to-refining`,
    'api.drafts.revertToRefiningFailed',
  )

/** Builds the project that a draft describes, or fills the one that is named, and tells what it creates. */
export const executeProjectDraft = (
  orgSlug: string,
  wsSlug: string,
  draftId: string,
  projectId?: string | null,
  signal?: AbortSignal,
) =>
  streamEvents(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/project-drafts/${draftId}/execute`,
    'wizard.exec.unknownError',
    {
      json: projectId ? { projectId } : {},
      signal,
      // Puts the HTTP status into the message, for instance 503, where the fallback text above
      // could not tell it.
      refusal: (_, status) => new UserFacingError(text('wizard.exec.httpError', { status })),
    },
  )
