import { useState } from 'react'
import type { OrchestrationRun } from '../../../api/orchestration.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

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

export const forgetMandate = (projectId: string, basis: OrchestrationRun | null) =>
  writeLocalDraft('session', `quillon:orchestration-mandate:${projectId}:${basis?.id ?? ''}`, null)
