/*
 * Frames its children as a titled section, with an optional icon and a hint below the heading.
 */
import { useId, type ReactNode } from 'react'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'

interface Props {
  title: string
  hint?: string
  icon?: ReactNode
  children: ReactNode
}

/** One part of the composer. */
export function ComposerCard({ title, hint, icon, children }: Props) {
  // Ties the section to its heading, so assistive technology announces the title as its name;
  // `useId` keeps it unique among several cards.
  const id = useId()
  return (
    <section aria-labelledby={id} className="grid content-start gap-4 rounded-lg border border-line bg-surface p-4">
      <div className="-mt-1.5">
        <SectionHeading id={id} title={title} icon={icon} level={3} />
        {hint && <p className="text-xs leading-4.5 text-muted">{hint}</p>}
      </div>
      {children}
    </section>
  )
}
