/*
 * Runs the AI stream that proposes a structure and mirrors its progress in the local state and in
 * the shared list of tasks. On mount it starts by itself if the card has no proposal yet; later
 * runs come through generate. Each run has its own AbortController, and the ref to the newest one
 * decides who may end the generating state. A finished proposal goes into the flow first, and then
 * onProposal is called.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { streamCardStructure, type CardStructureProposal } from '../../../api/card-structure.ts'
import { useAiTasks } from '../../../contexts/ai-tasks.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { text } from '../../../core/i18n.ts'
import { useCardDetail } from '../../cards/public.ts'
import { readToEnd, type CardStructureFlow } from './flow.ts'
import { normalizeStructureProposal } from './proposal.ts'

const LABEL_LENGTH = 40
const LAST_STEP = 3
/** After so many events the next step has probably begun. */
const EVENTS_A_STEP = 8

/** Has AI propose a structure for the open card, here and in the list of its tasks. */
export function useGeneration(flow: CardStructureFlow, onProposal: () => void) {
  const { card, project } = useCardDetail()
  const { registerTask, updateTask, removeTask } = useAiTasks()
  const { structure, take } = flow
  // True from the first render when there is no proposal, because the run itself starts only after
  // a timer.
  const [isGenerating, setGenerating] = useState(!structure.proposal)
  const [step, setStep] = useState(0)
  const [error, setError] = useState<string | null>(null)
  const running = useRef<AbortController>(null)
  // One id for each card, so a new run registers under the same id as the one before it.
  const id = `structure-${card.id}`

  /** Answers whether there is a new proposal. */
  const generate = async (feedback = '', previousProposal?: CardStructureProposal | null) => {
    // The older run may still be winding down. Its signal keeps it from reporting anything more.
    running.current?.abort()
    const controller = new AbortController()
    running.current = controller
    const { signal } = controller
    const { orgSlug, wsSlug, projectId } = project
    setGenerating(true)
    setError(null)
    setStep(0)
    registerTask({
      id,
      type: 'structure',
      status: 'running',
      progress: 0,
      eventIndex: 0,
      entityId: card.id,
      orgSlug,
      wsSlug,
      label: `${text('cardModal.structureTitle')}: ${(card.title ?? '').slice(0, LABEL_LENGTH)}`,
      subjectTitle: card.title,
    })
    let eventIndex = 0
    const hear = ({ event, data }: StreamEvent, count: number) => {
      eventIndex = count
      if (signal.aborted) return
      if (event === 'started') updateTask(id, { progress: 5, eventIndex })
      if (event === 'chunk') {
        // Guessed from the number of events: the 17th gives step 2, and from the 24th on it stays
        // at 3. Math.max keeps it from going back.
        setStep((before) => Math.min(LAST_STEP, Math.max(before, Math.floor(count / EVENTS_A_STEP))))
        // The 10th event shows 30; from the 40th on it waits at 90 until the answer is complete.
        updateTask(id, { progress: Math.min(10 + 2 * count, 90), eventIndex })
      }
      if (event !== 'complete') return
      updateTask(id, { status: 'complete', progress: 100, eventIndex, notifyOnComplete: false })
      take({
        type: 'proposed',
        proposal: normalizeStructureProposal((data as { proposal: CardStructureProposal }).proposal),
      })
      onProposal()
    }
    const { context, documentSelection, refinementRounds, currentReadiness } = structure
    const body = {
      context,
      documentSelection,
      refinementRounds,
      currentReadiness,
      ...(feedback && { feedback }),
      ...(previousProposal && { previousProposal }),
    }
    let hasProposed = false
    try {
      // Resolves only after a complete event, so an answer that breaks off ends up in the catch.
      await readToEnd(streamCardStructure(orgSlug, wsSlug, projectId, card.id, body, signal), hear)
      hasProposed = !signal.aborted
    } catch (caught) {
      // An aborted run was replaced or left on purpose, so its failure is not shown.
      if (!signal.aborted) {
        setError(safeErrorMessage(caught, text('api.cards.structureError')))
        updateTask(id, { status: 'error', eventIndex })
      }
    }
    // A replaced run must not end the generating state of its successor.
    if (running.current === controller) {
      running.current = null
      setGenerating(false)
    }
    return hasProposed
  }

  const begin = useEffectEvent(() => {
    if (!structure.proposal) void generate()
  })
  // Only a run still under way is aborted and taken off the list; a finished one has cleared the
  // ref, and its task stays.
  const leave = useEffectEvent(() => {
    if (!running.current) return
    running.current.abort()
    running.current = null
    removeTask(id)
  })
  useEffect(() => {
    // Put off by a timer, so that a mount undone at once, as in React's Strict Mode, sends no
    // request.
    const timer = setTimeout(() => begin())
    return () => {
      clearTimeout(timer)
      leave()
    }
  }, [])
  return { isGenerating, step, error, generate }
}
