/*
 * Loads the reviews of one entity into the query cache and lets the caller choose, create, remove
 * and extend them. Creating, removing and recording messages all rewrite the cached list through
 * change instead of fetching it again. The active review is worked out from that list on each
 * render.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import {
  createAiReview,
  deleteAiReview,
  listAiReviews,
  type AiReview,
  type AiReviewChatMessage,
  type ReviewedEntity,
  type ReviewMaterial,
} from '../../../api/ai-reviews.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { sendOnce, type Attempt } from '../../../ui/forms/made-once.ts'

/**
 * The reviews of one thing. Whatever comes late is written to the list that it belongs to, so it never shows among
 * those of another.
 */
export function useAiReviews(entity: ReviewedEntity, material: ReviewMaterial) {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const client = useQueryClient()
  const key = ['ai-reviews', orgSlug, wsSlug, entity.entityType, entity.entityId]
  const list = () => listAiReviews(orgSlug, wsSlug, entity)
  const query = useQuery({ queryKey: key, queryFn: list })
  const reviews = query.data ?? []
  // Starts from what the cache holds now, not from this render's reviews, so two quick changes
  // don't undo each other.
  const change = (next: (reviews: AiReview[]) => AiReview[]) =>
    client.setQueryData<AiReview[]>(key, (now = []) => next(now))
  // If it is unset or names a removed review, active falls back to the last one.
  const [activeId, setActiveId] = useState<string>()
  const [attempt, setAttempt] = useState<Attempt>()

  const create = useMutation({
    async mutationFn() {
      // A failed attempt stays in the state, so the next try goes out with the same key. Only
      // success clears it.
      const mine = attempt ?? { key: crypto.randomUUID() }
      setAttempt(mine)
      const review = await sendOnce(mine, () => createAiReview(orgSlug, wsSlug, { ...entity, ...material }), {
        list,
        isIt: () => true,
      })
      setAttempt(undefined)
      return review
    },
    onSuccess(review) {
      // The list may already hold this review, for example after a refetch, so it is filtered out
      // before it is added at the end.
      change((now) => [...now.filter(({ id }) => id !== review.id), review])
      setActiveId(review.id)
    },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteAiReview(orgSlug, wsSlug, id),
    onSuccess: (_, id) => void change((now) => now.filter((review) => review.id !== id)),
  })
  return {
    reviews,
    active: reviews.find(({ id }) => id === activeId) ?? reviews.at(-1),
    choose: setActiveId,
    isLoading: query.isPending,
    loadError: query.error,
    reload: () => query.refetch(),
    isAnalyzing: create.isPending,
    /** Why the last review, or its removal, did not work. */
    error: create.error ?? remove.error,
    analyze() {
      // Each action clears the other's old failure; otherwise error would go on showing it.
      remove.reset()
      create.mutate()
    },
    remove(id: string) {
      create.reset()
      return remove.mutateAsync(id).catch(() => undefined)
    },
    record: (reviewId: string, chatMessages: AiReviewChatMessage[]) =>
      void change((now) => now.map((review) => (review.id === reviewId ? { ...review, chatMessages } : review))),
  }
}
