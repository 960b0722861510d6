import { useEffect, useEffectEvent, useRef } from 'react'
import type { OrchestrationQuestion } from '../../../api/orchestration.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { useRescue } from '../../../ui/forms/useRescue.ts'

/** An answer of one's own forgets its draft a moment after its question has gone. */
const OWN_ANSWER_MS = 400

/** Rescues what somebody was writing when a colleague answered the same question first. */
export function useOvertakenAnswers(questions: readonly OrchestrationQuestion[]) {
  const rescue = useRescue()
  const open = questions.flatMap(({ id, status }) => (status === 'open' ? id : [])).join(' ')
  const before = useRef(open)
  const look = useEffectEvent((gone: readonly string[]) => {
    for (const id of gone) {
      const key = `quillon.draft.orchestration-answer:${id}` as const
      const words = readLocalDraft('session', key, (value) => typeof value === 'string')
      if (!words) continue
      writeLocalDraft('session', key, null)
      // One's own, of which no answer came.
      if (questions.find((question) => question.id === id)?.answer !== words.trim()) void rescue(words)
    }
  })
  useEffect(() => {
    const now = open.split(' ')
    const gone = before.current.split(' ').filter((id) => id && !now.includes(id))
    before.current = open
    if (gone.length) setTimeout(() => look(gone), OWN_ANSWER_MS)
  }, [open])
}
