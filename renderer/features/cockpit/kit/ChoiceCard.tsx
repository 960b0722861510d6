import { Check, type LucideIcon } from 'lucide-react'

interface Props {
  icon?: LucideIcon
  label: string
  hint?: string
  /** What can be done with it, or why it can't be chosen. */
  meta?: string
  isOn: boolean
  disabled?: boolean
  onChoose(): void
}

/** One of a few choices that need a word of explanation. */
export const ChoiceCard = ({ icon: Icon, label, hint, meta, isOn, disabled, onChoose }: Props) => (
  <button
    type="button"
    aria-pressed={isOn}
    disabled={disabled}
    onClick={onChoose}
    className="flex size-full gap-2.5 rounded-lg border border-line p-2.5 text-left transition enabled:hover:bg-hover disabled:opacity-60 aria-pressed:border-accent aria-pressed:bg-accent/10"
  >
    {Icon && <Icon size={16} className="mt-0.5 shrink-0 text-muted" aria-hidden />}
    <span className="grid min-w-0 flex-1 content-start">
      <span className="font-medium">{label}</span>
      {hint && <span className="text-xs text-muted">{hint}</span>}
      {meta && <span className="mt-0.5 text-2xs text-faint">{meta}</span>}
    </span>
    {isOn && <Check size={14} className="mt-0.5 shrink-0 text-accent-text" aria-hidden />}
  </button>
)
