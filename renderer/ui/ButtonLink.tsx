/*
 * Draws a router link that looks like a `Button`, with the same classes and the same content
 * wrapper. `variant` and `size` are taken out of the props and never reach `Link`.
 */
import type { ReactNode } from 'react'
import { Link, type LinkProps } from 'react-router'
import { buttonClassName, ButtonContent, type ButtonSize, type ButtonVariant } from './Button.tsx'

interface Props extends LinkProps {
  variant?: ButtonVariant
  size?: ButtonSize
  children?: ReactNode
}

export const ButtonLink = ({ variant = 'primary', size = 'md', className, children, ...link }: Props) => (
  <Link {...link} className={buttonClassName(variant, size, className)}>
    <ButtonContent variant={variant}>{children}</ButtonContent>
  </Link>
)
