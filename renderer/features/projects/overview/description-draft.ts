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

const keyOf = (userId: string | undefined, projectId: string) =>
  `quillon.projectDescription.${userId}.${projectId}` as const

/** Takes what was being written out of a project that is gone. */
export function useDescriptionLeft(projectId: string) {
  const { user } = useAuth()
  return () => {
    const key = keyOf(user?.id, projectId)
    const left = readLocalDraft('session', key, isDraft)
    writeLocalDraft('session', key, null)
    return left && left.text !== left.base ? left.text : ''
  }
}

/** What somebody writes about a project and has not saved, kept while the window is open; null while nobody writes. */
export function useDescriptionDraft(projectId: string) {
  const { user } = useAuth()
  const key = keyOf(user?.id, projectId)
  const [draft, setDraft] = useState(() => readLocalDraft('session', key, isDraft))
  const write = (next: SetStateAction<Draft | null>) => {
    const kept = readLocalDraft('session', key, isDraft)
    const now = typeof next === 'function' ? next(kept) : next
    setDraft(now)
    writeLocalDraft('session', key, now)
  }
  return [draft, write] as const
}
