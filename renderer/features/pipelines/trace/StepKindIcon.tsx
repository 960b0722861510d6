/*
 * Draws the icon of a step kind in its colour, hidden from screen readers.
 */
import { stepKindStyle } from '../catalogue/kinds.ts'

export function StepKindIcon({ kind }: { kind: string }) {
  const { icon: Icon, color } = stepKindStyle(kind)
  return <Icon size={14} aria-hidden className="shrink-0" style={{ color }} />
}
