import { useId, type ReactNode } from 'react'

interface Props {
  number: number
  title: string
  hint: string
  children: ReactNode
}

/** One of the questions that make up a figure. */
export function MetricStep({ number, title, hint, children }: Props) {
  const id = useId()
  return (
    <section aria-labelledby={id} className="grid gap-3">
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
