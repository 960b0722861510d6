import type { Skill, SkillChanges } from '../../../api/skills.ts'
import { textFor } from '../../../core/i18n.ts'
import type { Hue } from '../../../ui/format/hues.ts'

/** What the forms offer. Imports have a category of their own. */
export const SKILL_CATEGORIES = ['code', 'review', 'research', 'communication'] as const

const HUES: Record<string, Hue> = { code: 'blue', review: 'violet', research: 'emerald', communication: 'amber' }
export const hueOfCategory = (category: string): Hue => (Object.hasOwn(HUES, category) ? HUES[category]! : 'slate')

/** A category that the program doesn't know stays as it is written. */
export const categoryName = (category: string) => textFor(`skills.category.${category}`, category)

export const draftOf = ({ name, description, prompt, category }: Skill): SkillChanges => ({
  name: name ?? '',
  description: description ?? '',
  prompt,
  category,
})

/** As it is sent: blanks at the ends of a field say nothing. */
export const trimmedDraft = ({ name, description, prompt, category }: SkillChanges): SkillChanges => ({
  name: name.trim(),
  description: description.trim(),
  prompt: prompt.trim(),
  category: category || null,
})

/** Stands for a draft: two with the same key would store the same. */
export function skillDraftKey(draft: SkillChanges): string {
  const { name, description, prompt, category } = trimmedDraft(draft)
  return JSON.stringify([name, description, prompt, category ?? ''])
}

export type SkillPanel = { kind: 'create' } | { kind: 'detail' | 'delete'; id: string }

/** What the address opens; nothing for a value that means nothing. */
export function parseSkillPanel(value: string | null): SkillPanel | null {
  if (value === 'create') return { kind: 'create' }
  const [, kind, id] = /^(detail|delete):(.+)$/s.exec(value ?? '') ?? []
  return id ? { kind: kind as 'detail' | 'delete', id } : null
}
