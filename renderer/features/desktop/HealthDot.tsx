import type { Health } from './rules/runs.ts'

const LOOKS: Record<Health, string> = {
  error: 'bg-error',
  serving: 'bg-success',
  available: 'bg-accent',
  starting: 'bg-warning',
  idle: 'bg-faint',
}

/** How this computer stands as a place where missions run. */
export const HealthDot = ({ health, className = '' }: { health: Health; className?: string }) => (
  <span aria-hidden data-health={health} className={`size-2 shrink-0 rounded-full ${LOOKS[health]} ${className}`} />
)
