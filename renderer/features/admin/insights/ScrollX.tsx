import type { ReactNode } from 'react'
import { Surface } from '../../../ui/Surface.tsx'

/** What may be wider than the window scrolls by itself, by keyboard too. */
export const ScrollX = ({ label, children }: { label: string; children: ReactNode }) => (
  <Surface className="min-w-0">
    <div role={'region'} tabIndex={0} aria-label={label} className="overflow-x-auto rounded-lg">
      {children}
    </div>
  </Surface>
)
