import type { ReactNode } from 'react'

/** Gives a long list in a slide panel the rest of its height: it scrolls by itself and draws only what is seen. */
export const SlideList = ({ children }: { children: ReactNode }) => (
  <div className="-mx-2 flex h-[calc(100dvh-17rem)] min-h-60 flex-col [--ground:var(--quillon-surface)]">
    {children}
  </div>
)

/** The counts at the head of a slide panel. */
export const SlideFacts = ({ children }: { children: ReactNode }) => (
  <div className="flex min-h-8 flex-wrap items-center gap-x-3 gap-y-1 text-muted">{children}</div>
)
