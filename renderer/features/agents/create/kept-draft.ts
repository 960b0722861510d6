import { useEffect, useEffectEvent } from 'react'
import type { AgentTemplate } from '../../../api/agent-templates.ts'
import { keepUnsavedText, readUnsavedText } from '../../../ui/editor/unsaved-text.ts'
import type { AgentDraft } from './draft.ts'

interface KeptCreation {
  template: AgentTemplate | null
  draft: AgentDraft
  /** What the draft began with. */
  baseline: string
}

/** An agent that somebody was about to make when a step back or a reload took the form away. */
export function readKeptCreation(key: string): KeptCreation | null {
  const kept = readUnsavedText(key)
  return kept && { ...(JSON.parse(kept.text) as Pick<KeptCreation, 'template' | 'draft'>), baseline: kept.base }
}

/** Keeps it while its form is away; null where nothing would be missed. */
export function useKeptCreation(key: string, creation: () => KeptCreation | null) {
  const keep = useEffectEvent(() => {
    const kept = creation()
    keepUnsavedText(
      key,
      kept && { text: JSON.stringify({ template: kept.template, draft: kept.draft }), base: kept.baseline },
    )
  })
  useEffect(() => {
    const leave = () => keep()
    window.addEventListener('pagehide', leave)
    return () => {
      window.removeEventListener('pagehide', leave)
      leave()
    }
  }, [])
}
