import { PRIORITY_DOT_CLASSES } from '../../../ui/cards/priority.ts'

/** A priority that only a newer cloud knows has no colour. */
export const PriorityDot = ({ priority }: { priority: string | null | undefined }) => (
  <span
    aria-hidden
    className={`size-2 shrink-0 rounded-full ${(PRIORITY_DOT_CLASSES as Partial<Record<string, string>>)[priority ?? ''] ?? 'bg-press'}`}
  />
)
