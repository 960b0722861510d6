/*
 * Draws a switch that keeps no state of its own: a click reports the opposite of `checked`, and
 * the knob moves once the caller passes the new value back.
 */
import { Check } from 'lucide-react'

interface Props {
  checked: boolean
  onChange(next: boolean): void
  label?: string
  ariaLabel?: string
  disabled?: boolean
  /** Shows a check mark while it is on. */
  hasMark?: boolean
}

/**
 * The button lies inside the label, so a click on the words toggles it as well. `ariaLabel` wins
 * over `label` as the accessible name, for a switch with no visible words or too few.
 */
export function Toggle({ checked, onChange, label, ariaLabel, disabled = false, hasMark = false }: Props) {
  const track = checked ? 'border-transparent bg-accent' : 'border-line-strong bg-press'
  return (
    <label
      className={`group inline-flex items-center gap-2.5 text-xs leading-4 ${disabled ? 'pointer-events-none' : ''}`}
    >
      <button
        type="button"
        role="switch"
        aria-checked={checked}
        aria-label={ariaLabel ?? label}
        disabled={disabled}
        onClick={() => onChange(!checked)}
        className={`relative h-5 w-9 shrink-0 rounded-full border transition duration-200 disabled:opacity-45 ${track}`}
      >
        <span
          className={`absolute top-px left-px grid size-4 place-items-center rounded-full bg-white text-accent shadow-card transition-transform duration-200 ${checked ? 'translate-x-4' : ''}`}
        >
          {hasMark && checked && <Check size={10} strokeWidth={3} aria-hidden />}
        </span>
      </button>
      {label}
    </label>
  )
}
