import type { LucideIcon } from 'lucide-react'
import { useId, type ReactNode } from 'react'

interface StepProps {
  number: number
  title: string
  hint: string
  children: ReactNode
}

/** One of the questions that make up a figure. */
export function MetricStep({ number, title, hint, children }: StepProps) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="grid grid-cols-1 gap-3">
      <div className="flex items-start gap-2.5">
        <span
          aria-hidden
          className="grid size-5 shrink-0 place-items-center rounded-full bg-press text-2xs font-semibold tabular-nums"
        >
          {number}
        </span>
        <div>
          <h3 id={id} className="leading-5 font-semibold">
            {title}
          </h3>
          <p className="text-xs text-muted">{hint}</p>
        </div>
      </div>
      {children}
    </section>
  )
}

interface CardProps {
  icon: LucideIcon
  label: string
  description: string
  /** What can be done with it, or why it can't be chosen. */
  meta: string
  isOn: boolean
  disabled?: boolean
  onChoose(): void
}

export const MetricChoiceCard = ({ icon: Icon, label, description, meta, isOn, disabled, onChoose }: CardProps) => (
  <button
    type="button"
    aria-pressed={isOn}
    disabled={disabled}
    onClick={onChoose}
    className="flex size-full gap-2.5 rounded-lg border border-line p-2.5 text-left transition enabled:hover:bg-hover disabled:opacity-60 aria-pressed:border-accent aria-pressed:bg-accent/10"
  >
    <Icon size={16} className="mt-0.5 shrink-0 text-muted" aria-hidden />
    <span className="grid min-w-0 content-start">
      <span className="font-medium">{label}</span>
      <span className="text-xs text-muted">{description}</span>
      <span className="mt-0.5 text-2xs text-faint">{meta}</span>
    </span>
  </button>
)
