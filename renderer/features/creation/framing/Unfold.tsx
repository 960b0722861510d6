import type { ReactNode } from 'react'

/** Opens and closes what stands in it; closed, the keyboard passes it by and what was typed stays. */
export const Unfold = ({ isOpen, id, children }: { isOpen: boolean; id?: string; children: ReactNode }) => (
  <div
    id={id}
    inert={!isOpen}
    className={`grid transition-[grid-template-rows] duration-300 motion-reduce:transition-none ${isOpen ? 'grid-rows-[1fr]' : 'grid-rows-[0fr]'}`}
  >
    <div className="min-h-0 min-w-0 overflow-hidden">{children}</div>
  </div>
)
