import type { Card, CardPriority } from '../../../api/cards.ts'
import { statusForColumn } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { PlacedCard } from '../page-context.ts'

export interface ScopeSummary {
  columns: { id: string; count: number; color: string }[]
  /** As the board has them: column by column. */
  cards: readonly Card[]
  done: number
  /** Of all cards, in per cent. */
  progress: number
}

interface Board {
  columns: readonly ScopeColumn[]
  placedCards: readonly PlacedCard[]
}

/** What a board holds, in a few figures. Archived cards count nowhere. */
export function summarizeScope({ columns, placedCards }: Board, statuses: readonly ProgressStatus[]): ScopeSummary {
  const positions = new Map(columns.map(({ id }, at) => [id, at]))
  const positionOf = ({ columnId }: PlacedCard) => positions.get(columnId) ?? columns.length
  const cards = placedCards
    .filter(({ archived }) => !archived)
    .toSorted((a, b) => positionOf(a) - positionOf(b) || a.order - b.order)
  const done = cards.filter(({ status }) => status === 'done').length
  return {
    columns: columns.map((column, at) => ({
      id: column.id,
      count: cards.filter(({ columnId }) => columnId === column.id).length,
      color: column.color ?? statusForColumn(statuses, column, columns.length, at, columns).color,
    })),
    cards,
    done,
    progress: cards.length ? Math.round((done / cards.length) * 100) : 0,
  }
}

/** Blocks in the picture of a column: up to four, for the fullest one. */
export const blocksOf = (count: number, most: number) =>
  count ? Math.min(4, Math.max(1, Math.round((count / Math.max(1, most)) * 4))) : 0

/** How long the bar of each priority is, in per cent: one card can always be seen. */
export function priorityBars(cards: readonly Pick<Card, 'priority'>[]): [CardPriority, number][] {
  const counts = (['high', 'medium', 'low'] as const).map(
    (wanted) => [wanted, cards.filter(({ priority }) => priority === wanted).length] as const,
  )
  const most = Math.max(1, ...counts.map(([, count]) => count))
  return counts.map(([priority, count]) => [priority, count ? Math.max(10, (count / most) * 100) : 0])
}
