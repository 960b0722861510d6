/*
 * Renders the current slide and, for a short time after `slideKey` changes, the previous one on
 * top of it, inert and hidden from assistive technology. The old slide comes from state, since the
 * parent passes only the new one.
 */
import { type CSSProperties, type ReactNode, useEffect, useState } from 'react'

const LEAVE_MS = 300

interface Props {
  slideKey: string
  direction: 'next' | 'back'
  children: ReactNode
}

interface Slide {
  key: string
  content: ReactNode
}

/** The new slide comes in from where the move leads, while the old one leaves on the other side. */
export function OnboardingSlideTransition({ slideKey, direction, children }: Props) {
  const [shown, setShown] = useState<Slide>({ key: slideKey, content: children })
  const [leaving, setLeaving] = useState<Slide | null>(null)
  // Set while rendering, so React renders again before painting and the old slide is there from
  // the first frame. The keys then match, which ends the repeat.
  if (shown.key !== slideKey) setLeaving(shown)
  // New content under the same key is stored too, so the slide that leaves later looks as it did
  // last.
  if (shown.key !== slideKey || shown.content !== children) setShown({ key: slideKey, content: children })

  useEffect(() => {
    if (!leaving) return
    // A further move within the 300 ms replaces `leaving`; the cleanup then drops the old timer
    // and the newer slide gets its full time.
    const timer = setTimeout(() => setLeaving(null), LEAVE_MS)
    return () => clearTimeout(timer)
  }, [leaving])

  const isNext = direction === 'next'
  const ways = { '--onboarding-from': isNext ? '28px' : '-28px', '--onboarding-to': isNext ? '-24px' : '24px' }
  return (
    <div className="relative grid min-h-full" style={ways as CSSProperties}>
      {leaving && leaving.key !== slideKey && (
        <div key={leaving.key} aria-hidden inert className="onboarding-leave absolute inset-x-0 top-0">
          {leaving.content}
        </div>
      )}
      <div key={slideKey} className="onboarding-enter grid min-w-0">
        {children}
      </div>
    </div>
  )
}
