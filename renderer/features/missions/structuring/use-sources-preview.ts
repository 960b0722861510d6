/*
 * Asks the server which documents the AI would read, after a pause in the changes, and keeps the
 * last answer together with the question it belongs to. Loading is not stored but worked out by
 * comparing that question with the current one. An old preview stays visible while a new one is on
 * its way or has failed.
 */
import { useEffect, useState } from 'react'
import {
  previewCardStructureContext,
  type CardAiStructure,
  type StructureContextPreview,
} from '../../../api/card-structure.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useCardDetail } from '../../cards/public.ts'

const PAUSE_MS = 300

interface Answer {
  /**
   * The number of tries and the request body for which this answer came.
   */
  question: string
  preview: StructureContextPreview | null
  error: string | null
}

/** The documents that AI would read for this card, asked for once nobody types any more. */
export function useSourcesPreview({
  context,
  documentSelection,
  refinementRounds,
}: Pick<CardAiStructure, 'context' | 'documentSelection' | 'refinementRounds'>) {
  const { card, project } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const [tries, setTries] = useState(0)
  const [answer, setAnswer] = useState<Answer | null>(null)
  const isWanted = Boolean(context.title?.trim())
  // As a string it is compared by content, so new objects with the same values don't restart the
  // timer.
  const body = JSON.stringify({ context, documentSelection, refinementRounds })
  // The tries are part of it, so that a retry asks again with an unchanged body.
  const question = `${tries} ${body}`
  useEffect(() => {
    if (!isWanted) return
    // Clearing the timer can't stop a request already sent; this flag drops its late answer.
    let isCurrent = true
    const settle = (change: (before: Answer | null) => Omit<Answer, 'question'>) => {
      if (isCurrent) setAnswer((before) => ({ question, ...change(before) }))
    }
    const timer = setTimeout(() => {
      previewCardStructureContext(orgSlug, wsSlug, projectId, card.id, JSON.parse(body) as never).then(
        (preview) => settle(() => ({ preview, error: null })),
        (error: unknown) =>
          settle((before) => ({
            preview: before?.preview ?? null,
            error: safeErrorMessage(error, text('cardModal.structureSourcesPreviewError')),
          })),
      )
    }, PAUSE_MS)
    return () => {
      isCurrent = false
      clearTimeout(timer)
    }
  }, [isWanted, question, body, orgSlug, wsSlug, projectId, card.id])
  // True from the very render in which the question changes, before the effect has run.
  const isLoading = isWanted && answer?.question !== question
  return {
    preview: answer?.preview ?? null,
    isLoading,
    error: isLoading ? null : (answer?.error ?? null),
    retry: () => setTries((before) => before + 1),
  }
}
