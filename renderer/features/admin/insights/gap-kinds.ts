import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../../ui/format/hues.ts'

/** Why an agent could not do what it wanted to. */
const CAPABILITY_GAP_KINDS: Record<string, { label: TextKey; hue: Hue }> = {
  unknown_tool: { label: 'admin.agents.gapKindUnknownTool', hue: 'rose' },
  not_granted: { label: 'admin.agents.gapKindNotGranted', hue: 'sky' },
  no_match: { label: 'admin.agents.gapKindNoMatch', hue: 'amber' },
}

/** A kind that a newer cloud has counts as nothing found. */
export const gapKind = (kind: string) =>
  CAPABILITY_GAP_KINDS[Object.hasOwn(CAPABILITY_GAP_KINDS, kind) ? kind : 'no_match']!
