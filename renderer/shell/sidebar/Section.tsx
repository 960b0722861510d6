/*
 * Draws a sidebar heading as an h2 in small, faint uppercase type.
 */
import type { ReactNode } from 'react'

export const SidebarSectionHeader = ({ children }: { children: ReactNode }) => (
  <h2 className="flex h-7 items-center px-2 text-2xs font-semibold tracking-wide text-faint uppercase">{children}</h2>
)
