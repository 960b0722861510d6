/*
 * Renders a labelled input tied to its label by a generated id; a `className` among the passed
 * attributes replaces the default look.
 */
import { useId, type InputHTMLAttributes } from 'react'

export function TextField({ label, ...rest }: { label: string } & InputHTMLAttributes<HTMLInputElement>) {
  const id = useId()
  return (
    <div className="grid gap-1">
      <label htmlFor={id} className="text-xs text-muted">
        {label}
      </label>
      <input id={id} className="h-8 rounded-lg border border-line-strong bg-floor px-3 select-text" {...rest} />
    </div>
  )
}
