import { CalendarDays, ChartColumn, List, Network, SquareKanban, Workflow, type LucideIcon } from 'lucide-react'
import type { ViewType } from '../../api/scopes.ts'

const VIEW_TYPE_ICONS: Record<ViewType, LucideIcon> = {
  board: SquareKanban,
  list: List,
  calendar: CalendarDays,
  stats: ChartColumn,
  pipeline: Workflow,
  mindmap: Network,
}

/** The icon of a saved view; what has no type that we know gets the other one. */
export const viewIconOf = (type: string | undefined, other: LucideIcon): LucideIcon =>
  (VIEW_TYPE_ICONS as Record<string, LucideIcon | undefined>)[type ?? ''] ?? other
