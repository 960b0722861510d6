import { Activity, useId, useState, type ReactNode } from 'react'
import { FoldMark } from '../FoldMark.tsx'

interface Props {
  title: ReactNode
  count?: ReactNode
  /** Tells at the end of the line what waits inside: "1 failed". */
  state?: ReactNode
  /** Heading level of the title; without it the fold stands outside of the page's outline. */
  level?: 3 | 4
  /** Open from the start: what failed, or what the person came for. */
  startsOpen?: boolean
  /** Told when the person opens or closes it. */
  onToggle?(isOpen: boolean): void
  children: ReactNode
}

/** Hides what few need. What was typed inside stays when it is closed. */
export function Fold({ title, count, state, level, startsOpen = false, onToggle, children }: Props) {
  const contentId = useId()
  const [isOpen, setOpen] = useState(startsOpen)
  const [wasOpen, setWasOpen] = useState(startsOpen)
  const Heading = level ? (`h${level}` as const) : 'div'
  return (
    <div className="border-t border-line">
      <Heading>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={wasOpen ? contentId : undefined}
          onClick={() => {
            setOpen(!isOpen)
            setWasOpen(true)
            onToggle?.(!isOpen)
          }}
          className="-mx-1.5 flex min-h-8 w-[calc(100%+12px)] items-center gap-2 rounded-sm px-1.5 py-1.5 text-left leading-5 font-semibold transition hover:bg-hover"
        >
          <FoldMark isOpen={isOpen} />
          <span className={state ? 'max-w-3/4 shrink-0' : 'min-w-0'}>{title}</span>
          {count !== undefined && <span className="shrink-0 font-normal text-faint tabular-nums">{count}</span>}
          {state && (
            <span className="ml-auto inline-flex min-w-0 items-center gap-1 text-xs leading-4 font-medium text-faint [&>svg]:size-3 [&>svg]:shrink-0">
              {state}
            </span>
          )}
        </button>
      </Heading>
      {wasOpen && (
        <Activity mode={isOpen ? 'visible' : 'hidden'}>
          <div id={contentId} className="pb-2 pl-5.5">
            {children}
          </div>
        </Activity>
      )}
    </div>
  )
}
