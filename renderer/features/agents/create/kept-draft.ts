import type { AgentTemplate } from '../../../api/agent-templates.ts'
import { keepUnsavedText, readUnsavedText, type UnsavedText } from '../../../ui/editor/unsaved-text.ts'
import type { AgentDraft } from './draft.ts'

interface KeptCreation {
  template: AgentTemplate | null
  draft: AgentDraft
  /** What the draft began with. */
  baseline: string
}

export const keepCreation = ({ template, draft, baseline }: KeptCreation): UnsavedText => ({
  text: JSON.stringify({ template, draft }),
  base: baseline,
})

/** An agent that somebody was about to make when a step back or a reload took the form away. */
export function readKeptCreation(key: string): KeptCreation | null {
  const kept = readUnsavedText(key)
  return kept && { ...(JSON.parse(kept.text) as Pick<KeptCreation, 'template' | 'draft'>), baseline: kept.base }
}

/** It has become an agent. What was begun since stays. */
export function forgetCreation(key: string, made: KeptCreation) {
  if (readUnsavedText(key)?.text === keepCreation(made).text) keepUnsavedText(key, null)
}
