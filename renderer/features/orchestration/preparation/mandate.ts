import { useState } from 'react'
import type { OrchestrationRun } from '../../../api/orchestration.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { useOvertakenWords } from '../data/useOvertakenWords.ts'
import { splitNonEmptyLines } from '../logic/selection.ts'

/** What people write about a run before it starts. */
interface Mandate {
  /** Null until somebody writes one: what the project says of itself stands there. */
  objective: string | null
  criteria: string
}

function isMandate(value: unknown): value is Mandate {
  if (typeof value !== 'object' || value === null) return false
  const { objective, criteria } = value as Partial<Mandate>
  return (objective === null || typeof objective === 'string') && typeof criteria === 'string'
}

/** Begins with that of the run before. What was typed outlives a reload, until the run starts or is given up. */
export function useMandate(projectId: string, basis: OrchestrationRun | null) {
  const key = `quillon:orchestration-mandate:${projectId}:${basis?.id ?? ''}` as const
  const [mandate, setMandate] = useState<Mandate>(
    () =>
      readLocalDraft('session', key, isMandate) ?? {
        objective: basis?.objective ?? null,
        criteria: basis?.acceptanceCriteria.join('\n') ?? '',
      },
  )
  return {
    ...mandate,
    change(fields: Partial<Mandate>) {
      const next = { ...mandate, ...fields }
      setMandate(next)
      writeLocalDraft('session', key, next)
    },
  }
}

/** One's own run, of whose start no answer came. */
const isOf = (run: OrchestrationRun | null, { objective, criteria }: Mandate) =>
  run !== null &&
  (objective === null || objective.trim() === run.objective) &&
  splitNonEmptyLines(criteria).join('\n') === run.acceptanceCriteria.join('\n')

/** Rescues the mandate that somebody was writing when a colleague started a run first. */
export function useOvertakenMandate(projectId: string, run: OrchestrationRun | null, isForm: boolean) {
  useOvertakenWords(isForm ? [`after:${run?.id ?? ''}`] : [], (name) => {
    const key = `quillon:orchestration-mandate:${projectId}:${name.slice('after:'.length)}` as const
    const mandate = readLocalDraft('session', key, isMandate)
    writeLocalDraft('session', key, null)
    return mandate && !isOf(run, mandate) ? [mandate.objective, mandate.criteria].filter(Boolean).join('\n\n') : null
  })
}

export const forgetMandate = (projectId: string, basis: OrchestrationRun | null) =>
  writeLocalDraft('session', `quillon:orchestration-mandate:${projectId}:${basis?.id ?? ''}`, null)
