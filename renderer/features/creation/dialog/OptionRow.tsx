import type { ReactNode } from 'react'
import { Checkbox } from '../../../ui/Checkbox.tsx'

interface Props {
  title: string
  hint?: string
  checked: boolean
  disabled: boolean
  onChange(next: boolean): void
  /** What it needs once it is chosen. */
  children?: ReactNode
}

/** Something more that can be created with the project. */
export function OptionRow({ title, hint, checked, disabled, onChange, children }: Props) {
  return (
    <div className="grid gap-3 p-3 not-first:border-t not-first:border-line">
      <div className="flex gap-2.5">
        <Checkbox
          className="mt-0.5 self-start"
          ariaLabel={title}
          checked={checked}
          disabled={disabled}
          onChange={onChange}
        />
        {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- a larger target for the box beside it */}
        <div className="min-w-0 flex-1" onClick={disabled ? undefined : () => onChange(!checked)}>
          <p className="leading-5 font-medium">{title}</p>
          {hint && <p className="text-xs leading-4 wrap-anywhere text-muted">{hint}</p>}
        </div>
      </div>
      {checked && children && <div className="grid gap-3 sm:pl-6.5">{children}</div>}
    </div>
  )
}
