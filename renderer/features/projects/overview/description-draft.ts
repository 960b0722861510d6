import { useState, type SetStateAction } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

interface Draft {
  text: string
  /** What the project said when they began. */
  base: string
}

const isDraft = (value: unknown): value is Draft =>
  ['text', 'base'].every((name) => typeof (value as Record<string, unknown> | null)?.[name] === 'string')

/** What somebody writes about a project and has not saved, kept while the window is open; null while nobody writes. */
export function useDescriptionDraft(projectId: string) {
  const { user } = useAuth()
  const key = `quillon.projectDescription.${user?.id}.${projectId}` as const
  const [draft, setDraft] = useState(() => readLocalDraft('session', key, isDraft))
  const write = (next: SetStateAction<Draft | null>) => {
    const kept = readLocalDraft('session', key, isDraft)
    const now = typeof next === 'function' ? next(kept) : next
    setDraft(now)
    writeLocalDraft('session', key, now)
  }
  return [draft, write] as const
}
