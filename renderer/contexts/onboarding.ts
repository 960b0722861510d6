import { createContext, use } from 'react'

/** The set-up of the current workspace, which stands in place of the frame while it is open. */
export interface OnboardingContextValue {
  open(onDone?: () => void): void
  close(): void
  /** Puts it off until the window closes. */
  defer(): void
}

export const OnboardingContext = createContext<OnboardingContextValue>({ open() {}, close() {}, defer() {} })

/** Outside of a workspace there is nothing to set up, and nothing happens. */
export const useOnboarding = () => use(OnboardingContext)
