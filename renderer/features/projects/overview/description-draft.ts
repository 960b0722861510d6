import { useState } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'

function read(key: string) {
  try {
    return sessionStorage.getItem(key)
  } catch {
    return null
  }
}

/** What somebody writes about a project and has not saved, kept while the window is open; null while nobody writes. */
export function useDescriptionDraft(projectId: string) {
  const { user } = useAuth()
  const key = `quillon.projectDescription.${user?.id}.${projectId}`
  const [draft, setDraft] = useState(() => read(key))
  const write = (text: string | null) => {
    setDraft(text)
    try {
      if (text === null) sessionStorage.removeItem(key)
      else sessionStorage.setItem(key, text)
    } catch {
      // it is lost with the screen
    }
  }
  return [draft, write] as const
}
