/*
 * Adds up the parts of a tile from the card's data alone, without measuring anything; the list
 * falls back on it for cards it has no measured height for.
 */
import type { Card } from '../../../../api/cards.ts'

/**
 * Empty text takes no line.
 */
const linesOf = (text: string, perLine: number, most: number) => Math.min(most, Math.ceil(text.length / perLine))

/** About how high a tile is before it is drawn: the nearer, the steadier a long column scrolls. */
export function guessTileHeight(card: Card): number {
  const { title, description, labelIds, checklist, assignees, commentCount, attachmentCount, subtaskCount } = card
  const steps = checklist?.length ?? 0
  const hasFooter = steps + assignees.length + commentCount + attachmentCount + subtaskCount > 0
  // A title of 40 characters takes two lines: 26 + 36 = 62.
  let height = 26 + 18 * linesOf(title, 36, 4)
  if (description) height += 4 + 16 * linesOf(description, 42, 2)
  if (labelIds.length) height += 8 + 26 * Math.ceil(labelIds.length / 3) - 4
  if (card.cardAttentionState !== 'none' || card.pendingApprovalCount) height += 32
  if (card.priority || card.startDate || card.dueDate) height += 24
  if (steps) height += 16 + 22 * Math.min(steps, 4)
  return hasFooter ? height + 33 : height
}
