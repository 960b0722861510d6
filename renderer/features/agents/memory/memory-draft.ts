import type { AgentMemory } from '../../../api/memory.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'

export type MemoryDraft = Required<Pick<AgentMemory, 'title' | 'content' | 'horizon' | 'kind'>>

function read(stored: string): MemoryDraft | null {
  try {
    return stored ? (JSON.parse(stored) as MemoryDraft) : null
  } catch {
    return null
  }
}

/** A memory while it is edited. What was typed is still there after the panel was closed or the window loaded anew. */
export function useMemoryDraft({ id, title, content, value, horizon, kind }: AgentMemory) {
  const [stored, store, taken] = useSessionDraft(`memory.${id}`)
  const setDraft = (draft: MemoryDraft) => store(JSON.stringify(draft))
  return {
    draft: read(stored),
    setDraft,
    start: () => setDraft({ title: title ?? '', content: content ?? value ?? '', horizon, kind }),
    stop: () => store(''),
    /** Ends the editing, unless more was typed since it was sent. */
    saved: () => taken(stored),
  }
}
