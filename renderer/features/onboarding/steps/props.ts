import type { Place } from '../data/drafts.ts'
import type { OnboardingHandlers } from '../data/answers.ts'
import type { TunnelState, TunnelView } from '../data/state.ts'

/** What every step gets. */
export interface StepProps {
  place: Place
  state: TunnelState
  view: TunnelView
  handlers: OnboardingHandlers
  /** The main business domain. */
  domain: string | undefined
  impact: string | undefined
}
