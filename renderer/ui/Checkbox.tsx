/*
 * Draws a checkbox as a button with three states, off, on and mixed, either as a bare box or as a
 * pill with words. The state belongs to the caller: a press only reports the next value through
 * `onChange`, and the mark changes once `checked` does.
 */
import { Check, Minus } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../core/i18n.ts'

/**
 * `reach` widens the area for coarse pointers beyond the box, to the same 24 px for both sizes: 14
 * px with 5 on each side, or 16 px with 4.
 */
const SIZES = {
  xs: { box: 'size-3.5 rounded-xs', mark: 8, reach: 'pointer-coarse:before:-inset-1.25' },
  sm: { box: 'size-4 rounded-xs', mark: 10, reach: 'pointer-coarse:before:-inset-1' },
}
const HUES = {
  primary: {
    box: 'border-accent-fill bg-accent-fill text-white shadow-glow-accent',
    pill: 'border-accent/40 bg-accent/15 text-accent-text',
    ring: 'outline-focus',
  },
  success: {
    box: 'border-success bg-success text-floor shadow-glow-success',
    pill: 'border-success/40 bg-success/15 text-success',
    ring: 'outline-success',
  },
}

interface Props {
  /** `mixed` where some of what it stands for is. */
  checked: boolean | 'mixed'
  /**
   * Never gets `mixed`: a press on a mixed box asks for `true`.
   */
  onChange(next: boolean): void
  disabled?: boolean
  size?: keyof typeof SIZES
  /** Where its words stand beside it, in a `label` around both. */
  ariaLabel?: string
  /** Make it a pill that holds the box and these words. */
  children?: ReactNode
  variant?: keyof typeof HUES
  className?: string
}

/** A press on it never reaches the row or card around it. */
export function Checkbox({ size = 'sm', variant = 'primary', className = '', ...props }: Props) {
  const t = useText()
  // Words inside name the button by themselves. The general label serves only where neither they
  // nor `ariaLabel` are given.
  const { checked, onChange, disabled = false, ariaLabel, children } = props
  const { box, mark, reach } = SIZES[size]
  const hue = HUES[variant]
  const Mark = checked === 'mixed' ? Minus : Check
  // `mixed` is truthy, so it is filled like a checked box and differs by its mark alone.
  const look = checked ? hue.box : 'border-line-strong bg-floor group-hover:border-muted'
  const pill = `h-7 gap-1.5 rounded-md border px-2 text-2xs font-medium ${checked ? hue.pill : 'border-line-strong text-muted hover:bg-hover'}`
  return (
    <button
      type="button"
      role="checkbox"
      aria-checked={checked}
      aria-label={ariaLabel ?? (children ? undefined : t('common.checkbox'))}
      disabled={disabled}
      onPointerDown={(event) => event.stopPropagation()}
      onClick={(event) => {
        event.stopPropagation()
        // Both `false` and `mixed` lead to `true`; only `true` leads to `false`.
        onChange(checked !== true)
      }}
      className={`group relative inline-flex shrink-0 items-center transition before:absolute ${reach} disabled:pointer-events-none disabled:opacity-40 ${hue.ring} ${children ? pill : 'rounded-xs'} ${className}`}
    >
      <span className={`grid shrink-0 place-items-center border transition ${box} ${look}`}>
        {checked && <Mark size={mark} strokeWidth={4} aria-hidden />}
      </span>
      {children}
    </button>
  )
}
