import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

/** What there is to know about a project, in the order in which people think of it. */
export const PROJECT_KNOWLEDGE_AXES = [
  { key: 'scope', hue: 'blue' },
  { key: 'target', hue: 'emerald' },
  { key: 'priorities', hue: 'amber' },
  { key: 'constraints', hue: 'rose' },
  { key: 'timeline', hue: 'violet' },
  { key: 'risks', hue: 'orange' },
  { key: 'quality', hue: 'cyan' },
  { key: 'architecture', hue: 'indigo' },
  { key: 'team', hue: 'pink' },
] as const satisfies readonly { key: string; hue: Hue }[]

interface Look {
  hue: Hue
  /** None where somebody else's subject is called by its own key. */
  label: TextKey | null
  hint: TextKey
}

export function lookOfAxis(key: string): Look {
  const axis = PROJECT_KNOWLEDGE_AXES.find((known) => known.key === key)
  if (!axis) return { hue: 'slate', label: null, hint: 'projectKnowledge.sectionFallbackHint' }
  return { hue: axis.hue, label: `projectKnowledge.${axis.key}`, hint: `projectKnowledge.axisHint.${axis.key}` }
}
