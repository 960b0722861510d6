import { Link, type LinkProps } from 'react-router'

const LOOK = 'rounded-xs font-medium text-accent-text underline-offset-4 hover:underline'

export const TextLink = ({ className = '', ...rest }: LinkProps) => (
  <Link {...rest} className={`${LOOK} ${className}`} />
)

/** Opens a page of the public website beside this one. Such links stand in small print, and stay quiet there. */
export const OutsideLink = ({ href, children }: { href: string; children: string }) => (
  <a
    href={href}
    target="_blank"
    rel="noopener noreferrer"
    className="rounded-xs underline decoration-line-strong underline-offset-3 transition hover:text-ink hover:decoration-current"
  >
    {children}
  </a>
)
