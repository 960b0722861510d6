/*
 * Shows options as a group of toggle buttons, each with icon and label, and marks the chosen one
 * by aria-pressed, which also drives its styling. It keeps no choice of its own: a click hands the
 * whole option to onChoose, and the mark moves when the owner passes a new chosen.
 */
import { useId, type ReactNode } from 'react'

interface Option<Type extends string> {
  type: Type
  label: string
  icon: ReactNode
}

interface Props<Type extends string> {
  label: string
  options: readonly Option<Type>[]
  /**
   * NoInfer leaves the inference of Type to options. With options board and list, a chosen of
   * stats fails to compile instead of widening Type.
   */
  chosen: NoInfer<Type>
  onChoose(option: Option<NoInfer<Type>>): void
}

/** One of a few kinds, each with its picture. */
export function TypeChoice<Type extends string>({ label, options, chosen, onChoose }: Props<Type>) {
  const id = useId()
  return (
    <div role="group" aria-labelledby={id}>
      <p id={id} className="mb-1.5 text-xs leading-4 font-semibold text-muted">
        {label}
      </p>
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-[repeat(auto-fit,minmax(8.5rem,1fr))]">
        {options.map((option) => (
          <button
            key={option.type}
            type="button"
            aria-pressed={option.type === chosen}
            className="flex h-10 items-center gap-2.5 rounded-md border border-line px-3 text-muted transition hover:bg-hover hover:text-ink disabled:opacity-40 aria-pressed:border-accent aria-pressed:bg-accent/12 aria-pressed:text-ink [&_svg]:size-4 [&_svg]:shrink-0"
            onClick={() => onChoose(option)}
          >
            {option.icon}
            <span className="truncate">{option.label}</span>
          </button>
        ))}
      </div>
    </div>
  )
}
