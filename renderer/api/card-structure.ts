import { callJson, workspaceApiPath, streamEvents } from './client.ts'
import { fillParts } from './plain-parts.ts'
import type { ReadinessAssessment, RefinementRound, RefiningAnswers } from './refining.ts'
import { isShortened, isWholeFor } from './sound-replies.ts'

/** What the AI is told about the card. */
export interface CardStructureContext {
  title: string
  description: string
  checklist: string[]
  subtasks: string[]
  /** 1 concise to 5 detailed. */
  depth: number
  scopeId: string | null
  columnId: string | null
  columnName: string | null
}

const hasAllParts = isWholeFor({ lists: ['checklist', 'subtasks'], texts: ['title'], isSavedWhole: true })
/** What was stored came with all that it is made of: it is saved again as a whole. */
export const isContextWhole = (context: CardStructureContext) =>
  hasAllParts(context) && !isShortened(context, 'checklist') && !isShortened(context, 'subtasks')

/** The documents that the AI may use: its own choice, or up to six chosen ones. */
export interface StructureDocumentSelection {
  mode: 'auto' | 'custom'
  documentIds: string[]
}

export interface CardStructureProposal {
  /** In markdown, as the subtasks' descriptions. */
  description: string
  checklist: { id: string; title: string; isNew: boolean }[]
  subtasks: { id: string; title: string; description?: string }[]
}

const hasProposalParts = isWholeFor({ lists: ['checklist?', 'subtasks?'], isSavedWhole: true })

/** The structuring that a card is in the middle of. */
export interface CardAiStructure {
  context: CardStructureContext
  documentSelection: StructureDocumentSelection
  proposal: CardStructureProposal | null
  status: 'context' | 'refining' | 'ready_for_proposal' | 'proposal'
  refinementRounds: RefinementRound[]
  currentReadiness: ReadinessAssessment | null
}

/** Lets a proposal show with what is known of it. Answers whether the whole structuring came, so that it can be saved. */
export function readStructure({ context, proposal }: CardAiStructure): boolean {
  if (!proposal) return isContextWhole(context)
  const isProposalWhole =
    hasProposalParts(proposal) && !isShortened(proposal, 'checklist') && !isShortened(proposal, 'subtasks')
  fillParts(proposal, { description: '', checklist: [], subtasks: [] })
  return isProposalWhole && isContextWhole(context)
}

export interface StructureContextPreview {
  documents: { documentId: string; title: string; reason: string; snippet: string }[]
  omittedCount: number
  fallbackUsed: boolean
}

interface StructureRequest {
  context: CardStructureContext
  documentSelection: StructureDocumentSelection
  refinementRounds: RefinementRound[]
}
export interface StructureProposalRequest extends StructureRequest {
  feedback?: string
  previousProposal?: CardStructureProposal
  currentReadiness: ReadinessAssessment | null
}
export interface StructureRefineRequest extends StructureRequest {
  answers?: RefiningAnswers
  currentReadiness: ReadinessAssessment | null
  forceGenerate?: boolean
  continueRefining?: boolean
}

export const previewCardStructureContext = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  body: StructureRequest,
) =>
  callJson<StructureContextPreview>(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/structure/context-preview`,
    'api.cards.structureContextPreviewError',
    { lists: ['documents'], json: body },
  )

export const streamCardStructure = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  body?: StructureProposalRequest,
  signal?: AbortSignal,
) =>
  streamEvents(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/structure`,
    'api.cards.structureError',
    { json: body ?? {}, signal },
  )

export const streamCardStructureRefine = (
  orgSlug: string,
  wsSlug: string,
  projectId: string,
  cardId: string,
  body?: StructureRefineRequest,
  signal?: AbortSignal,
) =>
  streamEvents(
    'POST',
    workspaceApiPath(orgSlug, wsSlug)`/projects/${projectId}/cards/${cardId}/structure/refine`,
    'api.cards.structureRefineError',
    { json: body ?? {}, signal },
  )
