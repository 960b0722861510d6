import type { ReactNode } from 'react'

/** How the chosen one shines, where the choice itself says something. */
const TONES = {
  plain: 'aria-pressed:bg-press aria-pressed:text-ink',
  indigo: 'aria-pressed:bg-indigo/20 aria-pressed:text-ink',
  accent: 'aria-pressed:bg-accent/20 aria-pressed:text-accent-text',
  ai: 'aria-pressed:bg-ai/15 aria-pressed:text-ai-text',
  cyan: 'aria-pressed:bg-cyan/16 aria-pressed:text-cyan',
  success: 'aria-pressed:bg-success/16 aria-pressed:text-success',
  warning: 'aria-pressed:bg-warning/16 aria-pressed:text-warning',
}

interface Props<Value extends string> {
  /** What is chosen, for screen readers. */
  label: string
  options: readonly {
    value: Value
    label: string
    icon?: ReactNode
    tone?: keyof typeof TONES
    disabled?: boolean
  }[]
  /** Null where none is in force. */
  value: NoInfer<Value> | null
  disabled?: boolean
  /** Share the whole width. */
  isWide?: boolean
  onChange(value: NoInfer<Value>): void
}

/** One of a few short answers, all in sight. Those that want a word of explanation are a `ChoiceCard` each. */
export const ChoiceButtons = <Value extends string>({ label, options, value, isWide, ...props }: Props<Value>) => (
  <div
    role="group"
    aria-label={label}
    className={`flex max-w-full flex-wrap gap-0.5 rounded-lg border border-line bg-surface p-0.5 ${isWide ? '' : 'w-max'}`}
  >
    {options.map((option) => (
      <button
        key={option.value}
        type="button"
        aria-pressed={option.value === value}
        disabled={props.disabled || option.disabled}
        onClick={() => props.onChange(option.value)}
        className={`flex min-h-6.5 min-w-0 grow items-center justify-center gap-1.5 rounded-[9px] px-2.5 py-1 text-center text-xs leading-4 font-medium text-muted transition hover:text-ink disabled:pointer-events-none disabled:not-aria-pressed:opacity-40 [&_svg]:size-3.5 [&_svg]:shrink-0 ${TONES[option.tone ?? 'plain']}`}
      >
        {option.icon}
        {option.label}
      </button>
    ))}
  </div>
)
