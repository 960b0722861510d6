import type { ReactNode, RefObject } from 'react'
import './onboarding.css'

interface Props {
  cardRef: RefObject<HTMLDivElement | null>
  children: ReactNode
}

/** Everything of the set-up stands in it: a header, a body that scrolls and a footer. */
export const OnboardingCard = ({ cardRef, children }: Props) => (
  <div
    ref={cardRef}
    tabIndex={-1}
    data-pell-modal-card=""
    className="onboarding-card relative flex h-full max-h-205 w-full max-w-195 self-center flex-col overflow-clip rounded-xl border border-line-strong bg-surface shadow-float outline-none"
  >
    {children}
  </div>
)
