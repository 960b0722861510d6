/*
 * Gives the pages their common card and its heading; attributes such as role pass through to the
 * section.
 */
import type { ComponentProps, ReactNode } from 'react'

/**
 * The index signature admits data attributes with string values beside the section's own props.
 */
type Props = ComponentProps<'section'> & { [mark: `data-${string}`]: string | undefined }

/** What a page before the sign-in asks or tells. */
export const Card = ({ className = '', ...rest }: Props) => (
  <section {...rest} className={`auth-card grid gap-5 ${className}`} />
)

export const CardTitle = ({ title, children }: { title: string; children?: ReactNode }) => (
  <div className="grid gap-1.5">
    <h1 className="text-xl leading-7 font-semibold tracking-tight text-balance" data-fairy-stop="">
      {title}
    </h1>
    {children && <p className="text-md leading-relaxed text-muted text-pretty">{children}</p>}
  </div>
)
