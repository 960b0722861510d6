import { Suspense, type ReactNode } from 'react'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'

const TINTS = {
  blue: 'bg-blue/12 text-blue',
  amber: 'bg-warning/12 text-warning',
  violet: 'bg-ai/12 text-ai',
  slate: 'bg-press text-muted',
}
export type SectionTint = keyof typeof TINTS

export const SettingsIconBadge = ({ icon, color = 'slate' }: { icon: ReactNode; color?: SectionTint }) => (
  <span aria-hidden className={`grid size-8 shrink-0 place-items-center rounded-md [&_svg]:size-4 ${TINTS[color]}`}>
    {icon}
  </span>
)

interface Props {
  title: string
  icon: ReactNode
  iconColor?: SectionTint
  /** What is done here can't be undone. */
  isDangerous?: boolean
  children: ReactNode
}

/** One section of the settings. */
export const SettingsSectionCard = ({ title, icon, iconColor, isDangerous = false, children }: Props) => (
  <section className={`rounded-xl border p-4 ${isDangerous ? 'border-error/24 bg-error/4' : 'border-line bg-surface'}`}>
    <header className="mb-3 flex items-center gap-3">
      <SettingsIconBadge icon={icon} {...(iconColor && { color: iconColor })} />
      <h2 className="min-w-0 text-base leading-5 font-semibold wrap-anywhere">{title}</h2>
    </header>
    {/* What other features lend loads when it is first shown. */}
    <Suspense fallback={<PaneLoading />}>{children}</Suspense>
  </section>
)
