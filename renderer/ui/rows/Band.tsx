import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import type { BandLine, Branch } from './lines.ts'

interface HeadingProps {
  id: string
  number: number
  top: number
  height: number
  tools: ReactNode
  children: string
}

/** Names the rows below it. No key stops there. */
export const Heading = ({ id, number, top, height, tools, children }: HeadingProps) => (
  <div role="row" aria-rowindex={number} className="quillon-row-group" style={{ top, height }}>
    <span role="gridcell" id={id}>
      {children}
    </span>
    {tools && (
      <span role="gridcell" className="ml-auto">
        {tools}
      </span>
    )}
  </div>
)

/** Head or foot of a group, as the cell of a row that keys stop at. */
export const drawBand = ({ band }: BandLine, _hasTools: boolean, branch: Branch | undefined) => (
  <div role="gridcell" className="quillon-row-band">
    {branch?.isOpen !== undefined && (
      <ChevronRight size={14} aria-hidden className={`shrink-0 text-faint ${branch.isOpen ? 'rotate-90' : ''}`} />
    )}
    {band}
  </div>
)
