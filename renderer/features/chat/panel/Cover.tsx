/*
 * Lays a column over the messages and fills the rest of the area with a scrim that is itself a
 * button, so that Escape and a press beside the column both end in `onClose`.
 */
import type { ReactNode } from 'react'
import { useEscapeLayer } from '../../../ui/behaviour/escape.ts'

interface Props {
  label: string
  side: 'left' | 'right'
  width: number | string
  onClose(): void
  children: ReactNode
}

/** A column that lies over the messages where there is no room beside them. */
export function Cover({ label, side, width, onClose, children }: Props) {
  // Holds while the cover is mounted: whoever renders it must take it away.
  useEscapeLayer(true, onClose)
  return (
    <div className={`absolute inset-0 z-2 flex ${side === 'right' ? 'flex-row-reverse' : ''}`}>
      <div
        className={`flex min-h-0 max-w-[82%] shrink-0 flex-col bg-surface shadow-float ${side === 'right' ? 'border-l' : 'border-r'} border-line`}
        style={{ width }}
      >
        {children}
      </div>
      <button type="button" aria-label={label} onClick={onClose} className="flex-1 bg-scrim" />
    </div>
  )
}
