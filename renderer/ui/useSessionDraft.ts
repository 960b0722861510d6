import { useState } from 'react'

const nameOf = (key: string) => `quillon.draft.${key}`

function read(key: string) {
  try {
    return sessionStorage.getItem(nameOf(key)) ?? ''
  } catch {
    return ''
  }
}

function write(key: string, draft: string) {
  try {
    if (draft) sessionStorage.setItem(nameOf(key), draft)
    else sessionStorage.removeItem(nameOf(key))
  } catch {
    // Full or switched off: the text lives as long as the page.
  }
}

/** A text that is not sent yet. It outlives a reload of the window. */
export function useSessionDraft(key: string) {
  const [draft, setDraft] = useState({ key, text: read(key) })
  // Another record's draft is another text.
  const shown = draft.key === key ? draft : { key, text: read(key) }
  if (shown !== draft) setDraft(shown)
  const change = (text: string) => {
    write(key, text)
    setDraft({ key, text })
  }
  return [shown.text, change] as const
}
