/*
 * Two building blocks for the orchestration screen: a plain section with a heading, and a fold
 * that a request from outside can open.
 */
import { useState, type ReactNode } from 'react'
import { Fold } from '../../ui/layout/Fold.tsx'
import { SectionHeading } from '../../ui/layout/SectionHeading.tsx'

interface SectionProps {
  title: ReactNode
  description?: ReactNode
  children: ReactNode
}

export const OrchestrationSection = ({ title, description, children }: SectionProps) => (
  <section className="grid content-start gap-2">
    <div>
      <SectionHeading title={title} />
      {description && <p className="text-xs leading-4.5 text-muted">{description}</p>}
    </div>
    {children}
  </section>
)

interface DisclosureProps {
  title: string
  /** Beside the title while it is closed. */
  preview?: ReactNode
  /** Every new one opens it. */
  expandRequest?: string | null
  children: ReactNode
}

export function OrchestrationDisclosure({ title, preview, expandRequest, children }: DisclosureProps) {
  const [request, setRequest] = useState(expandRequest)
  const [isOpen, setOpen] = useState(Boolean(expandRequest))
  // State is set during rendering, so React renders again at once with the fold open. Remembering
  // the request lets a person close the fold without the same request opening it again.
  if (expandRequest && expandRequest !== request) {
    setRequest(expandRequest)
    setOpen(true)
  }
  // A new request also changes the key, so React mounts a fresh fold that starts open, even if the
  // old one was closed by hand.
  return (
    <Fold
      key={request ?? ''}
      title={title}
      level={3}
      state={!isOpen && preview ? <span className="truncate">{preview}</span> : undefined}
      startsOpen={isOpen}
      onToggle={setOpen}
    >
      {children}
    </Fold>
  )
}
