/** The colours that are offered for a label, the first one unless somebody chooses. */
export const LABEL_COLORS = [
  '#6366f1',
  '#ef4444',
  '#22c55e',
  '#f59e0b',
  '#3b82f6',
  '#ec4899',
  '#14b8a6',
  '#8b5cf6',
  '#f97316',
  '#06b6d4',
] as const
