import type { ReactNode } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'

/** Fades in after a moment. On the desktop, where the page stands open all day, it is simply there. */
export function FadeUpIn({
  delay = 0,
  className = '',
  children,
}: {
  delay?: number
  className?: string
  children: ReactNode
}) {
  const isStill = usePlatform()?.isDesktop
  return (
    <div
      className={`${isStill ? '' : 'animate-fade-up'} ${className}`}
      style={isStill ? undefined : { animationDelay: `${delay}ms`, animationFillMode: 'both' }}
    >
      {children}
    </div>
  )
}
