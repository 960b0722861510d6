import type { RoadmapDeliverable } from '../../api/roadmap.ts'
import type { BadgeVariant } from '../Badge.tsx'
import type { TextKey } from '../../core/texts.ts'

type Priority = NonNullable<RoadmapDeliverable['priority']>

interface PriorityLook {
  label: TextKey
  badge: BadgeVariant
  dot: string
}

const LOOKS: Record<Priority, PriorityLook> = {
  high: { label: 'common.priority.high', badge: 'error', dot: 'bg-error' },
  medium: { label: 'common.priority.medium', badge: 'warning', dot: 'bg-warning' },
  low: { label: 'common.priority.low', badge: 'success', dot: 'bg-success' },
}

/** One that is absent or unknown looks like a medium one. */
export const priorityLookOf = (priority: string | undefined): PriorityLook =>
  priority && Object.hasOwn(LOOKS, priority) ? LOOKS[priority as Priority] : LOOKS.medium

/** Low, medium, high, and low again. */
export const nextPriority = (priority: string | undefined): Priority =>
  priority === 'low' ? 'medium' : priority === 'medium' ? 'high' : 'low'
