import type { BadgeVariant } from '../../../ui/Badge.tsx'

/** The colour of a word that says how something stands. */
export const TONE_TEXTS: Record<BadgeVariant, string> = {
  default: 'text-muted',
  accent: 'text-accent-text',
  success: 'text-success',
  warning: 'text-warning',
  error: 'text-error',
  ai: 'text-ai-text',
}
/** The same for a small round mark. */
export const TONE_MARKS: Record<BadgeVariant, string> = {
  default: 'bg-press text-muted',
  accent: 'bg-accent/20 text-accent-text',
  success: 'bg-success/20 text-success',
  warning: 'bg-warning/20 text-warning',
  error: 'bg-error/20 text-error',
  ai: 'bg-ai/20 text-ai',
}
