import type { ReactNode, Ref } from 'react'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'

interface Props {
  title: string
  hint?: string
  /** Beside the title: how the section stands. */
  end?: ReactNode
  ref?: Ref<HTMLElement>
  children: ReactNode
}

/** A part of the settings, which the page can lead to. */
export const MailSettingsSection = ({ title, hint, end, ref, children }: Props) => (
  <section ref={ref} tabIndex={-1} aria-label={title} className="outline-none">
    <SectionHeading level={3} title={title}>
      {end}
    </SectionHeading>
    {hint && <p className="mb-3 text-xs text-muted">{hint}</p>}
    {children}
  </section>
)
