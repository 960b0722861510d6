import { useState, type SetStateAction } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

const isText = (value: unknown) => typeof value === 'string'

/** What somebody writes about a project and has not saved, kept while the window is open; null while nobody writes. */
export function useDescriptionDraft(projectId: string) {
  const { user } = useAuth()
  const key = `quillon.projectDescription.${user?.id}.${projectId}` as const
  const [draft, setDraft] = useState(() => readLocalDraft('session', key, isText))
  const write = (next: SetStateAction<string | null>) => {
    const kept = readLocalDraft('session', key, isText)
    const text = typeof next === 'function' ? next(kept) : next
    setDraft(text)
    writeLocalDraft('session', key, text)
  }
  return [draft, write] as const
}
