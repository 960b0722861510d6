import type { ReactNode } from 'react'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { oneStopBox } from '../../../ui/behaviour/roving.ts'

interface Option<Value> {
  value: Value
  title: string
  detail?: string
  /** What it is made of, in a word or two. */
  foot?: string
  icon?: ReactNode
  disabled?: boolean
}

interface Props<Value> {
  label: string
  hint?: string
  columns: 1 | 2 | 3
  disabled?: boolean
  value: Value | undefined
  options: readonly Option<Value>[]
  onChange(value: Value): void
}

const COLUMNS = { 1: '', 2: 'sm:grid-cols-2', 3: 'sm:grid-cols-3' }

/** One choice of several that want a word of explanation. */
export function WizardChoice<Value extends string>({
  label,
  hint,
  columns,
  disabled,
  value,
  options,
  onChange,
}: Props<Value>) {
  return (
    <fieldset disabled={disabled} className="grid min-w-0 gap-1.5">
      <legend className="mb-1.5 text-xs font-medium text-muted">{label}</legend>
      {hint && <p className="text-xs text-muted">{hint}</p>}
      <div {...oneStopBox} className={`grid gap-2 ${COLUMNS[columns]}`}>
        {options.map((option) => (
          <ChoiceCard
            key={option.value}
            hue="violet"
            title={option.title}
            description={option.detail}
            meta={option.foot}
            icon={option.icon}
            isChosen={option.value === value}
            disabled={option.disabled}
            onChoose={() => onChange(option.value)}
          />
        ))}
      </div>
    </fieldset>
  )
}
