import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

const TONES = {
  warning: 'bg-warning/12 [&>svg]:text-warning',
  info: 'bg-accent/12 [&>svg]:text-accent-text',
}

interface Props {
  tone: keyof typeof TONES
  icon: LucideIcon
  /** What the icon stands for goes on by itself. */
  isUnderWay?: boolean
  children: ReactNode
}

/** One line above the screen: what is so, and what can be done about it. */
export const Banner = ({ tone, icon: Icon, isUnderWay = false, children }: Props) => (
  <div
    role="status"
    className={`flex min-h-11 flex-wrap items-center gap-x-3 gap-y-1 border-b border-line px-4 py-1.5 ${TONES[tone]}`}
  >
    <Icon size={16} aria-hidden className={`shrink-0 ${isUnderWay ? 'animate-pulse' : ''}`} />
    {children}
  </div>
)
