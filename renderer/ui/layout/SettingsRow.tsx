import { useId, type ReactNode } from 'react'

interface Props {
  /** The question, in a word or two. */
  label: string
  /** What it changes. */
  hint?: ReactNode
  /** The id of a field, select or switch: a press on the words goes there. */
  controlId?: string
  error?: string
  /** One control, 32 px high; fields and selects share a width. */
  children: ReactNode
}

/** One question a row, its control at the end; below the words where both find no room. */
export function SettingsRow({ label, hint, controlId, error, children }: Props) {
  const id = useId()
  return (
    <div
      role="group"
      aria-labelledby={id}
      aria-describedby={hint ? `${id}-hint` : undefined}
      className="quillon-setting"
    >
      <div className="min-w-[min(100%,10rem)] flex-1">
        {controlId ? (
          <label id={id} htmlFor={controlId} className="block leading-4.5 font-medium">
            {label}
          </label>
        ) : (
          <p id={id} className="leading-4.5 font-medium">
            {label}
          </p>
        )}
        {hint && (
          <p id={`${id}-hint`} className="text-xs leading-4 text-muted">
            {hint}
          </p>
        )}
        {error && (
          <p role="alert" className="mt-0.5 text-xs leading-4 text-error">
            {error}
          </p>
        )}
      </div>
      <div className="max-w-full">{children}</div>
    </div>
  )
}
