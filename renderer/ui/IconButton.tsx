/*
 * Draws a square button that holds only an icon, so its name comes from `label`, which also serves
 * as tooltip by default. Size and look are picked from the class tables, and the finished button
 * is wrapped in a Tooltip unless that is turned off.
 */
import type { ComponentProps, ReactElement } from 'react'
import { Tooltip } from './Tooltip.tsx'
import type { Side } from './tooltip-placement.ts'

const SIZES = {
  sm: 'size-7 rounded-md [&_svg]:size-3.5',
  md: 'size-8 rounded-md [&_svg]:size-4',
  lg: 'size-10 rounded-lg [&_svg]:size-5',
}
const LOOKS = {
  ghost: 'border-transparent text-muted hover:border-line hover:bg-hover hover:text-ink',
  subtle: 'border-line bg-hover text-ink hover:border-line-strong hover:bg-press',
  primary: 'border-cyan/25 bg-cyan/10 text-cyan hover:border-cyan/40 hover:bg-cyan/15',
  danger: 'border-rose/25 bg-rose/10 text-rose hover:border-rose/40 hover:bg-rose/15',
}
/**
 * Takes the place of the variant's classes instead of joining them, so two border or text colours
 * never compete.
 */
const SELECTED = 'border-cyan/25 bg-cyan/10 text-cyan'

interface Props extends ComponentProps<'button'> {
  icon: ReactElement
  /** Its accessible name, and its tooltip unless `tooltip` says something else. */
  label: string
  size?: keyof typeof SIZES
  variant?: keyof typeof LOOKS
  /**
   * Left undefined, there is no aria-pressed and the button is a plain one; false makes it a
   * toggle that is not pressed.
   */
  selected?: boolean
  tooltip?: string | false
  tooltipPosition?: Side
}

export function IconButton({ icon, label, size = 'md', variant = 'ghost', className = '', ...props }: Props) {
  // Only an undefined tooltip becomes the label; false passes through and gives the bare button
  // below.
  const { selected, tooltip = label, tooltipPosition = 'top', ...rest } = props
  const button = (
    <button
      {...rest}
      type="button"
      aria-label={label}
      aria-pressed={selected}
      className={`grid shrink-0 place-items-center border outline-cyan transition duration-150 disabled:pointer-events-none disabled:opacity-40 ${SIZES[size]} ${selected ? SELECTED : LOOKS[variant]} ${className}`}
    >
      {icon}
    </button>
  )
  if (tooltip === false) return button
  return (
    <Tooltip text={tooltip} position={tooltipPosition} disabled={rest.disabled ?? false}>
      {button}
    </Tooltip>
  )
}
