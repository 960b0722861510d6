/*
 * Names a set of choices for the eye and for screen readers; the visible label is aria-hidden
 * because aria-label already says it.
 */
import type { ReactNode } from 'react'

interface Props {
  label: string
  children: ReactNode
}

/** Choices under one name. */
export const ChoiceGroup = ({ label, children }: Props) => (
  <div role="group" aria-label={label} className="grid content-start gap-1.5">
    <span aria-hidden className="text-xs font-semibold text-muted">
      {label}
    </span>
    {children}
  </div>
)

/** Small ones, side by side. */
export const ChipGroup = ({ label, children }: Props) => (
  <ChoiceGroup label={label}>
    <div className="flex flex-wrap gap-1.5">{children}</div>
  </ChoiceGroup>
)
