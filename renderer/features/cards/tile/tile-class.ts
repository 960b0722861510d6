/*
 * Chooses the classes of a tile's frame from the card's need for attention and its due state.
 */
import type { Card } from '../../../api/cards.ts'
import type { CardDueState } from '../../../ui/dates/due-state.ts'

/**
 * `relative` anchors the coloured edge, which is positioned absolutely, and `overflow-hidden`
 * clips it to the rounded corners.
 */
const TILE =
  'relative grid gap-2 overflow-hidden rounded-lg border bg-surface p-3 text-left shadow-card transition-[border-color] hover:border-line-strong aria-current:border-accent/55'

/** An accent at the left edge tells from afar which cards need somebody. */
const EDGE = 'before:absolute before:inset-y-0 before:left-0 before:w-0.5'
const EDGES = { error: `${EDGE} before:bg-error`, warning: `${EDGE} before:bg-warning`, none: '' }

export function tileClass({ cardAttentionState: state }: Card, due: CardDueState) {
  // Attention goes before dates: an overdue card in `needs_input` gets the warning edge, not the
  // error one.
  if (state === 'blocked') return `${TILE} border-error/30 ${EDGES.error}`
  if (state === 'needs_input') return `${TILE} border-warning/30 ${EDGES.warning}`
  const edge = due === 'overdue' ? 'error' : due === 'due_soon' ? 'warning' : 'none'
  return `${TILE} border-line ${EDGES[edge]}`
}
