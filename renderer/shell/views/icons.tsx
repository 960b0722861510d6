/*
 * Draws the icon of a view or of a scope by its type. Both components choose a Lucide icon and
 * hand it the remaining props.
 */
import { List, SquareChartGantt, SquareKanban, type LucideIcon, type LucideProps } from 'lucide-react'
import { createElement } from 'react'
import type { Scope } from '../../api/scopes.ts'
import { viewIconOf } from './view-icons.ts'

const SCOPE_TYPE_ICONS: Record<Scope['type'], LucideIcon> = {
  kanban: SquareKanban,
  list: List,
  timeline: SquareChartGantt,
}

export const ViewIcon = ({ type, other, ...props }: LucideProps & { type: string | undefined; other: LucideIcon }) =>
  createElement(viewIconOf(type, other), props)

/**
 * The fallback counts only at run time, for a type that the table lacks.
 */
export const ScopeIcon = ({ type, ...props }: LucideProps & { type: Scope['type'] }) =>
  createElement(SCOPE_TYPE_ICONS[type] ?? SquareKanban, props)
