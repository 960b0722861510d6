import {
  CalendarDays,
  ChartColumn,
  List,
  Network,
  SquareChartGantt,
  SquareKanban,
  Workflow,
  type LucideIcon,
  type LucideProps,
} from 'lucide-react'
import { createElement } from 'react'
import type { Scope, ViewType } from '../../api/scopes.ts'

const VIEW_ICONS: Record<ViewType, LucideIcon> = {
  board: SquareKanban,
  list: List,
  calendar: CalendarDays,
  stats: ChartColumn,
  pipeline: Workflow,
  mindmap: Network,
}
const SCOPE_ICONS: Record<Scope['type'], LucideIcon> = {
  kanban: SquareKanban,
  list: List,
  timeline: SquareChartGantt,
}

/** The icon of a saved view; what has no type that we know gets the `other` one. */
export const ViewIcon = ({ type, other, ...props }: LucideProps & { type: string | undefined; other: LucideIcon }) =>
  createElement((VIEW_ICONS as Record<string, LucideIcon | undefined>)[type ?? ''] ?? other, props)

export const ScopeIcon = ({ type, ...props }: LucideProps & { type: Scope['type'] }) =>
  createElement(SCOPE_ICONS[type] ?? SquareKanban, props)
