/*
 * Supplies the small info button and the section header that the editor's parts share; the header
 * sets the button beside its title. Both are drawn from their props alone and keep no state.
 */
import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '../../../ui/IconButton.tsx'

interface TipProps {
  /**
   * Becomes the button's `label`. No click handler goes with it.
   */
  text: string
  className?: string
}

/** Explains what stands beside it to whoever points at it. */
export const ToolAccessInfoTip = ({ text, className = '' }: TipProps) => (
  <IconButton icon={<Info />} label={text} size="sm" className={`size-6! text-faint! ${className}`} />
)

interface HeaderProps {
  title: string
  description: string
  tooltip: string
  /**
   * Controls that stand after the title and wrap below it when space is short.
   */
  children?: ReactNode
}

/** Begins a part of the editor. */
export const ToolAccessSectionHeader = ({ title, description, tooltip, children }: HeaderProps) => (
  <div className="mb-3 flex flex-wrap items-start gap-x-4 gap-y-2">
    <div className="min-w-[min(100%,14rem)] flex-1">
      <div className="flex items-center gap-1">
        <h3 className="leading-6 font-semibold">{title}</h3>
        <ToolAccessInfoTip text={tooltip} />
      </div>
      <p className="text-xs leading-4.5 text-muted">{description}</p>
    </div>
    {children}
  </div>
)
