import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'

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
export function ChoiceCards<Value extends string>({
  label,
  hint,
  columns,
  disabled,
  value,
  options,
  onChange,
}: Props<Value>) {
  const t = useText()
  return (
    <fieldset disabled={disabled} className="grid min-w-0 gap-1.5">
      <legend className="mb-1.5 text-xs font-medium text-muted">{label}</legend>
      {hint && <p className="text-xs text-muted">{hint}</p>}
      <div className={`grid gap-2 ${COLUMNS[columns]}`}>
        {options.map((option) => (
          <button
            key={option.value}
            type="button"
            aria-pressed={option.value === value}
            disabled={option.disabled}
            onClick={() => onChange(option.value)}
            className="grid content-start gap-1 rounded-lg border border-line bg-surface p-2.5 text-left transition hover:bg-hover disabled:opacity-50 aria-pressed:border-ai/50 aria-pressed:bg-ai/10"
          >
            <span className="flex items-center gap-1.5 font-medium">
              {option.icon}
              {option.title}
            </span>
            {option.detail && <span className="text-xs text-muted">{option.detail}</span>}
            {option.foot && <span className="mt-auto pt-1 text-2xs text-faint">{option.foot}</span>}
            {option.value === value && <span className="sr-only">{t('pipelines.availability.chosen')}</span>}
          </button>
        ))}
      </div>
    </fieldset>
  )
}
