import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { hueStyle, type HueOrColour } from '../../../ui/format/hues.ts'
import { readablePart } from '../../../ui/markdown/long-text.ts'
import { useStepNumber } from '../runs/step-numbers.ts'

interface Props {
  hue?: HueOrColour
  icon?: LucideIcon
  title?: ReactNode
  /** At the end of the title's line. */
  aside?: ReactNode
  children?: ReactNode
}

/** What one event of a run says, in the colour of what it means. */
export const TraceBlock = ({ hue = 'slate', icon: Icon, title, aside, children }: Props) => (
  <div
    style={hueStyle(hue)}
    className="min-w-0 overflow-hidden rounded-lg border border-(--hue)/20 bg-(--hue)/5 text-xs leading-4.5 wrap-anywhere"
  >
    {(title || aside) && (
      <div className="flex min-h-8 flex-wrap items-center gap-x-2 gap-y-1 px-3 py-1.5">
        {Icon && <Icon size={14} aria-hidden className="shrink-0 text-(--hue)" />}
        {title && <span className="min-w-0 font-semibold text-ink">{title}</span>}
        {aside && <span className="ml-auto flex flex-wrap items-center gap-2 text-muted tabular-nums">{aside}</span>}
      </div>
    )}
    {children && <div className={`grid min-w-0 gap-2 px-3 pb-3 ${title || aside ? '' : 'pt-3'}`}>{children}</div>}
  </div>
)

/** A part of a block, with what it is called. */
export const Part = ({ title, children }: { title: ReactNode; children: ReactNode }) => (
  <div className="grid min-w-0 gap-1">
    <p className="text-2xs leading-4 font-semibold text-muted">{title}</p>
    {children}
  </div>
)

interface ChipProps {
  hue?: HueOrColour
  /** Code is set as code, words as words. */
  isCode?: boolean
  className?: string
  children: ReactNode
}

export const Chip = ({ hue, isCode = false, className = '', children }: ChipProps) => (
  <span
    style={hueStyle(hue)}
    className={`inline-flex max-w-full items-center gap-1 rounded-sm px-1.5 py-0.5 text-2xs leading-4 wrap-anywhere [&_svg]:size-3 [&_svg]:shrink-0 ${hue ? 'bg-(--hue)/14 text-ink [&_svg]:text-(--hue)' : 'bg-press text-ink'} ${isCode ? 'font-mono' : 'font-medium'} ${className}`}
  >
    {children}
  </span>
)

export const Chips = ({ children }: { children: ReactNode }) => (
  <span className="flex min-w-0 flex-wrap items-center gap-1">{children}</span>
)

/** A step by its number. */
export const StepChip = ({ index, hue }: { index: number; hue?: HueOrColour }) => (
  <Chip {...(hue && { hue })} className="tabular-nums">
    {useStepNumber()(index)}
  </Chip>
)

interface CodeProps {
  label: string
  maxHeight?: number
  children: string
}

/** Raw text that scrolls by itself. */
export const CodeBlock = ({ label, maxHeight = 200, children }: CodeProps) => (
  <pre
    role="region"
    aria-label={label}
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
    tabIndex={0}
    style={{ maxHeight }}
    className="min-w-0 overflow-auto rounded-md border border-line bg-floor px-2.5 py-2 font-mono text-2xs leading-4 whitespace-pre-wrap text-muted wrap-anywhere"
  >
    {readablePart(children)}
  </pre>
)

/** As somebody wrote it, line by line. */
export const Said = ({ className = '', children }: { className?: string; children: ReactNode }) => (
  <p className={`min-w-0 whitespace-pre-wrap wrap-anywhere ${className}`}>
    {typeof children === 'string' ? readablePart(children) : children}
  </p>
)
