import type { ReactNode } from 'react'

export interface SelectOption<Value extends string = string> {
  value: Value
  label: string
  description?: string
  badge?: string
  /** What the badge means: a text, or a rich block with `tooltipLabel` in plain words. */
  tooltip?: string
  tooltipContent?: ReactNode
  tooltipLabel?: string
  /** A colour. */
  dot?: string
  icon?: ReactNode
  group?: string
  groupLabel?: string
  groupDescription?: string
  groupBadge?: string
  disabled?: boolean
  /** A control beside the option, which then cannot be chosen itself. */
  action?: ReactNode
  trailing?: ReactNode
}

export interface Section<Value extends string> {
  /** None for the options that belong to no group. */
  key: string | undefined
  options: SelectOption<Value>[]
}

export const isChoosable = ({ disabled, action }: SelectOption) => !disabled && !action

export function filterOptions<Value extends string>(options: SelectOption<Value>[], search: string) {
  const wanted = search.trim().toLowerCase()
  if (!wanted) return options
  return options.filter(({ label, description, badge, value, groupLabel, groupDescription }) =>
    [label, description, badge, value, groupLabel, groupDescription]
      .filter(Boolean)
      .join(' ')
      .toLowerCase()
      .includes(wanted),
  )
}

/** Sections stand in the order in which their first options do. */
export function toSections<Value extends string>(options: SelectOption<Value>[]): Section<Value>[] {
  const sections = new Map<string | undefined, Section<Value>>()
  for (const option of options) {
    const key = option.group || undefined
    const section = sections.get(key)
    if (section) section.options.push(option)
    else sections.set(key, { key, options: [option] })
  }
  return [...sections.values()]
}
