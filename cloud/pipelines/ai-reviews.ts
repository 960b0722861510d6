/*
 * Stores AI reviews with their workspace and the entity reviewed, and gives out the id, analysis
 * and chat alone.
 */
import type { AiReview, ReviewedEntity } from '../../renderer/api/ai-reviews.ts'
import type { Cloud } from '../server/cloud.ts'

export interface AiReviewRow extends AiReview, ReviewedEntity {
  workspaceId: string
}

export const aiReviews = (cloud: Cloud) => cloud.table<AiReviewRow>('aiReviews')

export const toAiReview = ({ id, analysis, chatMessages }: AiReviewRow): AiReview => ({ id, analysis, chatMessages })
