/*
 * Draws one option row of the select list. The content is built once, then placed in a button if
 * the option can be chosen, or in a plain div if it is disabled or has an action of its own. The
 * button carries data-select-item, the attribute by which reachable() in keyboard.ts collects
 * items for the arrow keys and type-ahead, so the div is passed over there.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { Tooltip } from '../Tooltip.tsx'
import { isChoosable, type SelectOption } from './options.ts'

/** The dot and icon of an option, as the trigger shows them too. */
export function OptionMark({ dot, icon, large = false }: Pick<SelectOption, 'dot' | 'icon'> & { large?: boolean }) {
  return (
    <>
      {dot && <span className="size-2 shrink-0 rounded-full" style={{ background: dot }} />}
      {icon && (
        <span
          className={`grid shrink-0 place-items-center text-muted ${large ? '[&_svg]:size-4' : '[&_svg]:size-3.5'}`}
        >
          {icon}
        </span>
      )}
    </>
  )
}

/**
 * Without a tooltip text or block the badge stands bare. When tooltipLabel is missing, the plain
 * tooltip text serves as the accessible label too.
 */
export function OptionBadge({ badge, tooltip, tooltipContent, tooltipLabel }: SelectOption) {
  const tag = <span className="rounded-xs bg-press px-1.5 text-2xs leading-4 text-ink">{badge}</span>
  if (!tooltip && !tooltipContent) return tag
  return (
    <Tooltip text={tooltip} content={tooltipContent} accessibleLabel={tooltipLabel ?? tooltip} position="right">
      {tag}
    </Tooltip>
  )
}

interface Props {
  option: SelectOption
  selected: boolean
  /**
   * Counts from 0 within the section.
   */
  row: number
  onChoose(): void
}

function Described({ text, children }: { text: string | undefined; children: ReactNode }) {
  if (!text) return children
  return (
    <Tooltip text={text} position="right" className="flex min-w-0">
      {children}
    </Tooltip>
  )
}

export function Option({ option, selected, row, onChoose }: Props) {
  const { label, description, badge, trailing } = option
  const content = (
    <>
      <OptionMark {...option} large={Boolean(description)} />
      {description ? (
        <span className="min-w-0 flex-1">
          <span className="block truncate">{label}</span>
          <span className="block truncate text-2xs leading-4 text-muted">{description}</span>
        </span>
      ) : (
        <span className="min-w-0 flex-1 truncate">{label}</span>
      )}
      {badge && <OptionBadge {...option} />}
      {trailing}
      {selected && <Check size={14} aria-hidden className="shrink-0 text-accent-text" />}
    </>
  )
  // Grid rows count from 1, so row 0 goes into grid row 1. OptionSection computes the same number
  // for an option's action, which puts the two side by side.
  const place = { gridRow: row + 1 }
  // Where the check mark is missing, its place stays free.
  const look = `quillon-option ${selected ? '' : 'pr-7.5'}`
  if (!isChoosable(option))
    return (
      <div
        role="option"
        tabIndex={-1}
        aria-disabled
        aria-selected={selected}
        className={`${look} text-muted`}
        style={place}
      >
        {content}
      </div>
    )
  // Preventing the default of the press keeps focus where it was, for example in the search field,
  // until the click runs onChoose.
  return (
    <Described text={description}>
      <button
        type="button"
        role="option"
        aria-selected={selected}
        tabIndex={-1}
        data-select-item={label}
        className={look}
        style={place}
        onPointerDown={(event) => event.preventDefault()}
        onMouseDown={(event) => event.preventDefault()}
        onClick={onChoose}
      >
        {content}
      </button>
    </Described>
  )
}
