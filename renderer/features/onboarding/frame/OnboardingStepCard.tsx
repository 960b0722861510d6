/*
 * Lays out one step as a centred column: icon, eyebrow, heading with an optional tip, supporting
 * text and the step's own content. The text parts start their animation one after another, through
 * inline delays.
 */
import type { ReactNode } from 'react'
import { OnboardingInfoTip } from './OnboardingInfoTip.tsx'

export interface StepCardProps {
  icon: ReactNode
  eyebrow: string
  heading: string
  supporting?: string | undefined
  /** What the step changes later, behind a small mark. */
  impact?: string | undefined
  /**
   * Compact lowers the minimum height and shrinks both the icon and its frame; the text keeps its
   * size.
   */
  density?: 'normal' | 'compact'
  /**
   * Widens only the block around `children`; the supporting text keeps its narrower limit.
   */
  isWide?: boolean
  /** The persona stands beside the button, not beside the heading. */
  isLast?: boolean
  children?: ReactNode
}

/**
 * The eyebrow waits 40 ms, the heading 80 and the supporting text 120, so they follow one another
 * downwards.
 */
const after = (ms: number) => ({ animationDelay: `${ms}ms` })

export function OnboardingStepCard({ icon, eyebrow, heading, supporting, impact, ...rest }: StepCardProps) {
  // On the last step `data-fairy-stop` is undefined, and React then leaves the attribute out; an
  // empty string would still put it on the element.
  const { density = 'normal', isWide = false, isLast = false, children } = rest
  const isCompact = density === 'compact'
  return (
    <section
      className={`flex flex-col items-center justify-center px-5 py-6 text-center sm:px-8 ${isCompact ? 'min-h-105' : 'min-h-117'}`}
    >
      <span
        aria-hidden
        className={`onboarding-icon grid shrink-0 place-items-center rounded-lg border border-accent/24 bg-accent/8 text-accent ${isCompact ? 'size-11 [&_svg]:size-5' : 'size-14 [&_svg]:size-6'}`}
      >
        {icon}
      </span>
      <p className="onboarding-soft mt-3 text-xs font-medium text-accent-text" style={after(40)}>
        {eyebrow}
      </p>
      {/* The persona stands beside both, whichever is wider. */}
      <div data-fairy-stop={isLast ? undefined : ''} className="flex flex-col items-center">
        <div className="onboarding-soft mt-1 flex items-center gap-1.5" style={after(80)}>
          <h2 className="text-xl leading-7 font-semibold text-balance">{heading}</h2>
          {impact && <OnboardingInfoTip text={impact} />}
        </div>
        {supporting && (
          <p className="onboarding-soft mt-1.5 max-w-130 text-md leading-5 text-pretty text-muted" style={after(120)}>
            {supporting}
          </p>
        )}
      </div>
      {children && <div className={`mt-5 w-full text-left ${isWide ? 'max-w-160' : 'max-w-130'}`}>{children}</div>}
    </section>
  )
}
