import type { ReactNode } from 'react'
import { hueStyle, type HueOrColour } from '../format/hues.ts'

interface Props {
  hue?: HueOrColour
  /** Takes the place of the dot. */
  icon?: ReactNode
  className?: string
  children: ReactNode
}

/** Says what a thing is; a `Badge` says how it stands. */
export const Tag = ({ hue = 'slate', icon, className = '', children }: Props) => (
  <span style={hueStyle(hue)} className={`quillon-tag ${className}`}>
    {icon ?? <i aria-hidden />}
    <span className="truncate">{children}</span>
  </span>
)
