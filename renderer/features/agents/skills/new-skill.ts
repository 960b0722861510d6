import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'

interface NewSkill {
  name: string
  /** Null follows the name, until somebody types one. */
  typedSlug: string | null
  description: string
  prompt: string
  category: string | null
}
const EMPTY: NewSkill = { name: '', typedSlug: null, description: '', prompt: '', category: null }

function read(stored: string): NewSkill {
  try {
    return { ...EMPTY, ...(JSON.parse(stored || '{}') as Partial<NewSkill>) }
  } catch {
    return EMPTY
  }
}

/** A skill while it is written. It outlives a look at another skill, a step back and a reload, until it is thrown away. */
export function useNewSkill(orgSlug: string, wsSlug: string) {
  const [stored, store] = useSessionDraft(`skill.${orgSlug}/${wsSlug}`)
  const draft = read(stored)
  return {
    draft,
    change: (changes: Partial<NewSkill>) => store(JSON.stringify({ ...draft, ...changes })),
    forget: () => store(''),
  }
}
