import type { ReactNode } from 'react'

interface Props {
  saving: boolean
  /** Said to screen readers. */
  savingAnnouncement?: string
  children: ReactNode
}

/** A light that runs above its content while that is being saved. */
export const SavingShimmerFrame = ({ saving, savingAnnouncement, children }: Props) => (
  <div aria-busy={saving} className="relative">
    {saving && <div aria-hidden className="quillon-skeleton absolute inset-x-0 -top-1 h-0.5 rounded-full" />}
    <span role="status" className="sr-only">
      {saving && savingAnnouncement}
    </span>
    {children}
  </div>
)
