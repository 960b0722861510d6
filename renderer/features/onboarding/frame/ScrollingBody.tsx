/*
 * Wraps its children in a box that scrolls, with a fade over each end. `markScrollCues` keeps the
 * attributes on that box in step with its scroll position and size.
 */
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { markScrollCues } from './scroll-cues.ts'

interface Props {
  /** Another one is read from its top. */
  place: string
  mood: string
  children: ReactNode
}

/** Shows by its edges that there is more above or below. */
export function ScrollingBody({ place, mood, children }: Props) {
  const body = useRef<HTMLDivElement>(null)
  // A layout effect runs before paint, so a new place is never seen at the old offset.
  useLayoutEffect(() => {
    if (body.current) body.current.scrollTop = 0
  }, [place])
  // Runs once per mount, and the function it returns removes the listener and the observer. The
  // inner grid stays mounted when `children` change, so its growth is still measured.
  useLayoutEffect(() => markScrollCues(body.current), [])
  return (
    <div className="relative grid min-h-0 flex-1">
      <div
        ref={body}
        data-pell-mood={mood}
        className="relative min-h-0 overflow-x-clip overflow-y-auto [scrollbar-gutter:stable_both-edges]"
      >
        <div className="grid min-h-full grid-rows-[auto_1fr] content-start">{children}</div>
      </div>
      <span aria-hidden className="onboarding-fade onboarding-fade-above" />
      <span aria-hidden className="onboarding-fade onboarding-fade-below">
        <ChevronDown size={14} className="text-faint" />
      </span>
    </div>
  )
}
