import type { ReactNode } from 'react'

/** Stands in a tab where rows will be. */
export const RunnerEmptyState = ({ label, children }: { label: ReactNode; children?: ReactNode }) => (
  <div className="grid justify-items-center gap-2 rounded-lg border border-dashed border-line-strong px-5 py-8 text-center">
    <p className="flex items-center gap-2 text-muted">{label}</p>
    {children}
  </div>
)
