import type { ReactNode } from 'react'

interface Props<Value extends string> {
  /** What is chosen, for screen readers. */
  label: string
  options: readonly { value: Value; label: string; icon?: ReactNode; disabled?: boolean }[]
  /** Null where none is in force. */
  value: Value | null
  disabled?: boolean
  onChange(value: Value): void
}

/** One of a few, all in sight. They share the width, and break into lines where that is short. */
export function ChoiceButtons<Value extends string>({ label, options, value, disabled, onChange }: Props<Value>) {
  return (
    <div
      role="group"
      aria-label={label}
      className="flex flex-wrap gap-0.5 rounded-lg border border-line bg-surface p-0.5"
    >
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          disabled={disabled || option.disabled}
          onClick={() => onChange(option.value)}
          className="flex min-h-7 min-w-0 grow items-center justify-center gap-1.5 rounded-[9px] px-2.5 py-1 text-center text-xs leading-4 font-medium text-muted transition hover:text-ink disabled:pointer-events-none disabled:not-aria-pressed:opacity-40 aria-pressed:bg-press aria-pressed:text-ink [&_svg]:size-3.5 [&_svg]:shrink-0"
        >
          {option.icon}
          {option.label}
        </button>
      ))}
    </div>
  )
}
