import type { AgentMemory } from '../../../api/memory.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'

export type MemoryDraft = Required<Pick<AgentMemory, 'title' | 'content' | 'horizon' | 'kind'>>

interface Kept {
  draft: MemoryDraft
  /** The memory as it was when they began. */
  base: MemoryDraft
}

function read(stored: string): Partial<Kept> {
  try {
    return stored ? (JSON.parse(stored) as Partial<Kept>) : {}
  } catch {
    return {}
  }
}

export const wordsOf = ({ title, content, value, horizon, kind }: AgentMemory): MemoryDraft => ({
  title: title ?? '',
  content: content ?? value ?? '',
  horizon,
  kind,
})

/** As it is sent: blanks at the ends are nobody's change. */
export const trimmed = (words: MemoryDraft): MemoryDraft => ({
  ...words,
  title: words.title.trim(),
  content: words.content.trim(),
})

/** A memory while it is edited. What was typed is still there after the panel was closed or the window loaded anew. */
export function useMemoryDraft(memory: AgentMemory) {
  const [stored, store, taken] = useSessionDraft(`memory.${memory.id}`)
  const { draft = null, base = wordsOf(memory) } = read(stored)
  const setDraft = (next: MemoryDraft) => store(JSON.stringify({ draft: next, base }))
  return {
    draft,
    base,
    setDraft,
    start: () => setDraft(wordsOf(memory)),
    stop: () => store(''),
    /** Ends the editing, unless more was typed since it was sent. */
    saved: () => taken(stored),
  }
}
