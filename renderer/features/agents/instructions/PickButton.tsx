import type { ReactNode } from 'react'

interface Props {
  isCurrent: boolean
  title: ReactNode
  /** At most two lines of it show. */
  detail: ReactNode
  onPick(): void
}

/** A rule in the list beside what it says. */
export const PickButton = ({ isCurrent, title, detail, onPick }: Props) => (
  <li>
    <button
      type="button"
      aria-current={isCurrent || undefined}
      onClick={onPick}
      className="grid w-full gap-0.5 rounded-md px-2.5 py-2 text-left transition hover:bg-hover aria-[current=true]:bg-press"
    >
      <span className="flex min-w-0 items-center gap-2 font-medium">{title}</span>
      <span className="line-clamp-2 text-xs leading-4 wrap-anywhere text-muted">{detail}</span>
    </button>
  </li>
)
