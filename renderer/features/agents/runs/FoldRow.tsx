import { useId, type ReactNode } from 'react'
import { FoldMark } from '../../../ui/FoldMark.tsx'

interface Props {
  isOpen: boolean
  onToggle(): void
  /** The one line that is always in sight, and at its end how the thing stands. */
  line: ReactNode
  status: ReactNode
  children: ReactNode
}

/** A row of a list that unfolds to everything about its thing. What is not drawn yet keeps its room. */
export function FoldRow({ isOpen, onToggle, line, status, children }: Props) {
  const id = useId()
  return (
    <li className="border-t border-line [contain-intrinsic-size:auto_52px] [content-visibility:auto] first:border-t-0">
      <h3>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? id : undefined}
          onClick={onToggle}
          className="flex min-h-13 w-full items-center gap-2.5 px-4 py-2 text-left transition hover:bg-hover"
        >
          <FoldMark isOpen={isOpen} />
          <span className="min-w-0 flex-1 leading-4.5">{line}</span>
          {status}
        </button>
      </h3>
      {isOpen && (
        <div id={id} className="pr-4 pb-4 pl-10">
          {children}
        </div>
      )}
    </li>
  )
}
