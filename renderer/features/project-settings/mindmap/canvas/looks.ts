import type { CardRelationType } from '../../../../api/card-relations.ts'
import type { MindmapCard } from '../../../../api/scopes.ts'
import { isBlockedCard } from '../model/stats.ts'

const STATUS_COLORS = { blocked: '#fb7185', done: '#22c55e', high: '#f59e0b', open: '#38bdf8' }

type Told = Pick<MindmapCard, 'status' | 'priority' | 'cardAttentionState' | 'blockingAttentionCount'>

export function cardStatusColor(card: Told): string {
  if (isBlockedCard(card)) return STATUS_COLORS.blocked
  if (card.status === 'done') return STATUS_COLORS.done
  return card.priority === 'high' ? STATUS_COLORS.high : STATUS_COLORS.open
}

export const STRUCTURE_EDGE_COLOR = '#38bdf8'
export const ACTIVE_EDGE_COLOR = '#34d399'
export const CONTEXT_EDGE_COLOR = '#64748b'

const RELATED = { color: '#38bdf8', dash: '5 5' }
export const RELATION_EDGE_STYLES: Partial<Record<CardRelationType, { color: string; dash?: string }>> = {
  blocks: { color: '#ef4444' },
  blocked_by: { color: '#ef4444' },
  related_to: RELATED,
  duplicates: { color: '#a78bfa', dash: '4 4' },
  parent_of: { color: '#22c55e' },
}
/** A kind that only a newer cloud knows looks like a loose relation. */
export const relationStyle = (type: CardRelationType) => RELATION_EDGE_STYLES[type] ?? RELATED

export type DisplayMode = 'overviewRoot' | 'focusRoot' | 'railRoot' | 'branchChild' | 'branchMini'

export function displayModeOf({ id, mindmap }: MindmapCard, focusedRootId: string | null): DisplayMode {
  // Without its parent on the board, a subtask stands among the trees and still looks like one.
  if (!focusedRootId) return mindmap.isRoot ? 'overviewRoot' : 'branchChild'
  if (id === focusedRootId) return 'focusRoot'
  if (mindmap.isRoot) return 'railRoot'
  return mindmap.depth > 1 ? 'branchMini' : 'branchChild'
}

const LAYERS: Record<DisplayMode, number> = {
  branchChild: 86,
  branchMini: 82,
  focusRoot: 66,
  overviewRoot: 54,
  railRoot: 18,
}

interface Standing {
  displayMode: DisplayMode
  isRoot: boolean
  isFocused: boolean
  isPathActive: boolean
}

/** Which card lies over which. The one that is pointed at or led elsewhere is raised by the styles. */
export function mindmapNodeZIndex({ displayMode, isRoot, isFocused, isPathActive }: Standing): number {
  if (isFocused) return isRoot ? 78 : 112
  if (isPathActive) return isRoot ? 74 : 104
  return LAYERS[displayMode]
}

/** Each kind of card has its width, so that the canvas need not measure where a relation ends. */
export const CARD_WIDTHS: Record<DisplayMode, number> = {
  overviewRoot: 306,
  focusRoot: 318,
  railRoot: 212,
  branchChild: 260,
  branchMini: 210,
}
