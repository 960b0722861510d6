import { call, callJson, callList, workspaceApiPath, query, streamEvents } from './client.ts'
import { fillParts } from './plain-parts.ts'

export interface AiReviewStep {
  /** Of the reviewed step. */
  index: number
  label: string
  /** `pass`, `fail`, `warning`, `skipped`, or another word. */
  status: string
  summary: string
  issues?: string[]
}

export interface AiReviewAnalysis {
  /** `pass`, `fail`, `warning`, or another word. */
  verdict: string
  summary: string
  steps: AiReviewStep[]
  findings: string[]
  recommendations: string[]
}

export interface AiReviewChatMessage {
  role: 'user' | 'assistant'
  /** Markdown, where an AI says it. */
  content: string
  createdAt: string
}

/** What an AI thinks of something, and what was asked about that. */
export interface AiReview {
  id: string
  analysis: AiReviewAnalysis
  chatMessages: AiReviewChatMessage[]
}

/** What is reviewed: `pipeline_test_run` and its id. */
export interface ReviewedEntity {
  entityType: string
  entityId: string
}

export interface ReviewMaterial {
  context: unknown
  steps: readonly { index: number; label: string; type: string }[]
}

const NEEDS = { records: ['analysis'], plain: { chatMessages: [] } }
/** A part of a review that is missing doesn't hide the others. */
const withAllParts = (review: AiReview): AiReview => ({
  ...review,
  analysis: fillParts(review.analysis, { verdict: '', summary: '', steps: [], findings: [], recommendations: [] }),
})

/** The newest last. */
export const listAiReviews = async (org: string, ws: string, { entityType, entityId }: ReviewedEntity) => {
  const address = workspaceApiPath(org, ws)`/ai-reviews` + query({ entityType, entityId })
  return (await callList<AiReview>('GET', address, 'aiReview.loadError', NEEDS)).map(withAllParts)
}

export const createAiReview = async (org: string, ws: string, review: ReviewedEntity & ReviewMaterial) =>
  withAllParts(
    await callJson<AiReview>('POST', workspaceApiPath(org, ws)`/ai-reviews`, 'aiReview.error', {
      ...NEEDS,
      json: review,
      isLong: true,
    }),
  )

export const deleteAiReview = (org: string, ws: string, reviewId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/ai-reviews/${reviewId}`, 'aiReview.error')

/** The answer in pieces (`chunk`), then whole (`done`), or `error`. */
export const chatAiReview = (
  org: string,
  ws: string,
  reviewId: string,
  question: ReviewMaterial & { question: string },
  signal: AbortSignal,
) =>
  streamEvents('POST', workspaceApiPath(org, ws)`/ai-reviews/${reviewId}/chat`, 'aiReview.error', {
    json: question,
    signal,
  })
