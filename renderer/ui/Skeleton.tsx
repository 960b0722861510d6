import type { CSSProperties } from 'react'

interface Props {
  className?: string
  style?: CSSProperties
}

/** Stands where content will be, in the size that its caller gives. */
export const Skeleton = ({ className = '', style }: Props) => (
  <div aria-hidden className={`quillon-skeleton rounded-sm ${className}`} style={style} />
)

export const SkeletonCircle = ({ className = '', style }: Props) => (
  <div aria-hidden className={`quillon-skeleton rounded-full ${className}`} style={style} />
)
