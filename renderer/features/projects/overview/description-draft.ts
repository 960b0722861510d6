import { useState } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'

/** What somebody writes about a project and has not saved, kept while the window is open; null while nobody writes. */
export function useDescriptionDraft(projectId: string) {
  const { user } = useAuth()
  const key = `quillon.projectDescription.${user?.id}.${projectId}` as const
  const [draft, setDraft] = useState(() => readLocalDraft('session', key, (value) => typeof value === 'string'))
  const write = (text: string | null) => {
    setDraft(text)
    writeLocalDraft('session', key, text)
  }
  return [draft, write] as const
}
