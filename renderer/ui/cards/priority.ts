/*
 * Holds what screens need to sort, colour, name and offer priorities. The class tables and labels
 * are keyed by priority, and `getPriorityOptions` joins them into the list of a picker, where null
 * stands for no priority.
 */
import type { CardPriority } from '../../api/cards.ts'
import type { Translate } from '../../core/i18n.ts'

/** The higher, the sooner: by this screens sort. */
export const PRIORITY_WEIGHTS: Record<CardPriority, number> = { high: 3, medium: 2, low: 1 }

/**
 * Written out whole, because Tailwind finds its classes by reading the source and would miss names
 * put together at run time.
 */
export const PRIORITY_DOT_CLASSES: Record<CardPriority, string> = {
  high: 'bg-amber',
  medium: 'bg-blue',
  low: 'bg-slate',
}
export const PRIORITY_TEXT_CLASSES: Record<CardPriority, string> = {
  high: 'text-amber',
  medium: 'text-blue',
  low: 'text-slate',
}
export const PRIORITY_BADGE_CLASSES: Record<CardPriority, string> = {
  high: 'border-amber/40 bg-amber/15 text-amber',
  medium: 'border-blue/40 bg-blue/15 text-blue',
  low: 'border-slate/40 bg-slate/15 text-slate',
}

const getPriorityLabels = (t: Translate): Record<CardPriority, string> => ({
  low: t('common.priority.low'),
  medium: t('common.priority.medium'),
  high: t('common.priority.high'),
})

/** One that only a newer cloud knows shows as its word. */
export const getPriorityLabel = (t: Translate, priority: CardPriority) => getPriorityLabels(t)[priority] ?? priority

export interface PriorityOption {
  value: CardPriority | null
  id: string
  label: string
  dot: string
}

export function getPriorityOptions(t: Translate): PriorityOption[] {
  const labels = getPriorityLabels(t)
  const option = (value: CardPriority) => ({
    value,
    id: `priority-${value}`,
    label: labels[value],
    dot: PRIORITY_DOT_CLASSES[value],
  })
  // Has an outline instead of a fill, as no colour belongs to it.
  const none = { value: null, id: 'priority-none', label: t('common.noneFeminine'), dot: 'border border-slate' }
  // The order is what the arrow keys of `PriorityPicker` step through, from none up to high.
  return [none, option('low'), option('medium'), option('high')]
}

/** A card that never had a priority has none. */
export const isSamePriority = (priority: CardPriority | null | undefined, other: CardPriority | null) =>
  (priority ?? null) === other
