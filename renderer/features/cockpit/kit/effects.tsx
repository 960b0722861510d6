import type { PointerEvent, ReactNode } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
import { Surface } from '../../../ui/Surface.tsx'

const IS_TOUCH = typeof window !== 'undefined' && 'ontouchstart' in window

interface TiltProps {
  children: ReactNode
  className?: string
  /** In degrees. */
  intensity?: number
}

/** Leans a little toward the pointer. The element is changed directly: its content is not drawn again. */
export function TiltCard({ children, className = '', intensity = 4 }: TiltProps) {
  if (IS_TOUCH) return <div className={className}>{children}</div>
  const lean = ({ currentTarget, clientX, clientY }: PointerEvent<HTMLDivElement>) => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    const x = (clientX - left) / width - 0.5
    const y = (clientY - top) / height - 0.5
    currentTarget.style.transform = `perspective(800px) rotateX(${-y * intensity}deg) rotateY(${x * intensity}deg)`
  }
  return (
    <div
      onPointerMove={lean}
      onPointerLeave={({ currentTarget }) => currentTarget.style.removeProperty('transform')}
      className={`transition-transform duration-300 ease-out motion-reduce:transform-none! ${className}`}
    >
      {children}
    </div>
  )
}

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

export const GlassCard = ({ children, className = '' }: { children: ReactNode; className?: string }) => (
  <Surface className={`rounded-xl bg-surface/60 ${className}`}>{children}</Surface>
)
