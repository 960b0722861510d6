import { useFormDraft } from '../../../ui/forms/useFormDraft.ts'

interface NewSkill {
  name: string
  /** Null follows the name, until somebody types one. */
  typedSlug: string | null
  description: string
  prompt: string
  category: string | null
}
const EMPTY: NewSkill = { name: '', typedSlug: null, description: '', prompt: '', category: null }

/** A skill while it is written. It outlives a look at another skill, a step back and a reload, until it is thrown away. */
export const useNewSkill = (orgSlug: string, wsSlug: string) => useFormDraft(`skill.${orgSlug}/${wsSlug}`, EMPTY)
