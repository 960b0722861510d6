import type { LucideIcon } from 'lucide-react'
import { useId } from 'react'

interface Choice<Value> {
  value: Value
  icon: LucideIcon
  title: string
  hint: string
}

interface Props<Value> {
  legend: string
  choices: readonly Choice<Value>[]
  chosen: Value
  disabled: boolean
  onChoose(value: Value): void
}

/** A few ways of which one holds, side by side. */
export function ChoiceCards<Value extends string>({ legend, choices, chosen, disabled, onChoose }: Props<Value>) {
  const name = useId()
  return (
    <fieldset disabled={disabled} className="min-w-0">
      <legend className="mb-1.5 text-xs leading-4 font-semibold text-muted">{legend}</legend>
      <div className="grid gap-2 sm:auto-cols-fr sm:grid-flow-col">
        {choices.map(({ value, icon: Icon, title, hint }) => (
          <label
            key={value}
            className={`relative flex gap-2.5 rounded-lg border border-line px-3 py-2.5 transition has-checked:border-accent has-checked:bg-accent/8 has-focus-visible:outline-2 has-focus-visible:outline-focus ${disabled ? 'opacity-60' : 'cursor-pointer hover:border-line-strong'}`}
          >
            <input
              type="radio"
              name={name}
              aria-label={title}
              checked={value === chosen}
              className="absolute inset-0 cursor-[inherit] opacity-0"
              onChange={() => onChoose(value)}
            />
            <Icon size={16} aria-hidden className="mt-0.5 shrink-0 text-muted" />
            <span className="grid min-w-0 content-start">
              <span className="leading-5 font-medium">{title}</span>
              <span className="text-xs leading-4 text-muted">{hint}</span>
            </span>
          </label>
        ))}
      </div>
    </fieldset>
  )
}
