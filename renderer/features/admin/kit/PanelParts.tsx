import type { ReactNode } from 'react'
import { RoleBadge } from '../../../ui/people/RoleBadge.tsx'

interface SectionProps {
  title: string
  /** How it stands; at the end of the heading. */
  aside?: ReactNode
  children: ReactNode
}

/** A part of a panel, below a line. */
export const PanelSection = ({ title, aside, children }: SectionProps) => (
  <section className="grid gap-1 border-t border-line pt-3">
    <div className="flex min-h-8 items-center justify-between gap-3">
      <h3 className="font-semibold">{title}</h3>
      {aside}
    </div>
    {children}
  </section>
)

interface RowProps {
  /** What it leads to, for whoever hears the page; not needed where the row says it. */
  label?: string
  onOpen: (() => void) | undefined
  children: ReactNode
}

/** Something that belongs to the record, and leads to its own panel. */
export const PanelRow = ({ label, onOpen, children }: RowProps) => (
  <button
    type="button"
    disabled={!onOpen}
    className="-mx-2 flex min-h-9 items-center gap-2 rounded-sm px-2 py-1.5 text-left leading-4.5 transition enabled:hover:bg-hover"
    onClick={onOpen}
  >
    {label && onOpen && <span className="sr-only">{label}: </span>}
    {children}
  </button>
)

interface FactProps {
  label: string
  children: ReactNode
}

/** One thing that is known, below its name; several stand in a `dl`. */
export const PanelFact = ({ label, children }: FactProps) => (
  <div className="min-w-0">
    <dt className="text-xs leading-4.5 text-muted">{label}</dt>
    <dd className="truncate leading-5 tabular-nums">{children}</dd>
  </div>
)

/** The role as the cloud words it. */
export const AdminRoleBadge = ({ role }: { role: string }) => <RoleBadge slug={role?.toLowerCase()}>{role}</RoleBadge>
