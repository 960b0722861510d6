import { useEffect, useEffectEvent, useRef } from 'react'
import type { OrchestrationRun } from '../../../api/orchestration.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { useRescue } from '../../../ui/forms/useRescue.ts'
import { hasEnded, type Person } from '../logic/work.ts'

/** What one has sent oneself is forgotten a moment after its form has gone. */
const OWN_MS = 400

/**
 * Rescues what somebody was writing when a colleague was quicker. `open` names all that can be written about now; `take`
 * gives the words for one that has gone, and forgets them.
 */
export function useOvertakenWords(open: readonly string[], take: (gone: string) => string | null) {
  const rescue = useRescue()
  const names = open.join(' ')
  const before = useRef(names)
  const look = useEffectEvent((gone: readonly string[]) => {
    const words = gone.map(take).filter(Boolean)
    if (words.length) void rescue(words.join('\n\n'))
  })
  useEffect(() => {
    const now = names.split(' ')
    const gone = before.current.split(' ').filter((name) => name && !now.includes(name))
    before.current = names
    if (gone.length) setTimeout(() => look(gone), OWN_MS)
  }, [names])
}

/** The drafts of all forms that a run has for this person, by their names. */
function draftsOf(run: OrchestrationRun, { userId }: Person): string[] {
  const questions = run.questions.flatMap(({ id, status }) => (status === 'open' ? `answer:${id}` : []))
  if (hasEnded(run)) return questions
  const forms = run.cards.flatMap(({ cardId, stage, assigneeUserId, humanMilestone, humanMilestoneApproved }) => {
    if (stage === 'review') return humanMilestone && !humanMilestoneApproved ? `reason:${run.id}:${cardId}` : []
    const isTheirs = (stage === 'human_pending' || stage === 'assigned') && assigneeUserId === userId
    return isTheirs ? [`summary:${run.id}:${cardId}`, `evidence:${run.id}:${cardId}`] : []
  })
  return [...questions, ...forms]
}

/** Rescues answers, reports and reasons that nobody waits for any more. */
export function useOvertakenForms(run: OrchestrationRun, person: Person) {
  useOvertakenWords(draftsOf(run, person), (name) => {
    const key = `quillon.draft.orchestration-${name}` as const
    const words = readLocalDraft('session', key, (value) => typeof value === 'string')
    if (words === null) return null
    writeLocalDraft('session', key, null)
    // One's own, of which no answer came.
    const sent = [...run.questions.map(({ answer }) => answer), ...run.cards.map(({ reviewSummary }) => reviewSummary)]
    return sent.includes(words.trim()) ? null : words
  })
}
