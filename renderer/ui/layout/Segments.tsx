import { TabList, type TabsProps } from './TabList.tsx'

interface Props<Id extends string> extends TabsProps<Id> {
  /** 32 px in the header of a screen, 28 in a pane. */
  size?: 'sm' | 'md'
  /** Share the whole width. */
  isWide?: boolean
}

/** The views of a whole screen, in its header; in a pane, which part of a list it shows. */
export function Segments<Id extends string>({ size = 'md', isWide = false, className = '', ...props }: Props<Id>) {
  const height = size === 'sm' ? 'h-7 text-xs' : 'h-8'
  return (
    <TabList
      {...props}
      className={`flex rounded-lg border border-line bg-surface p-0.5 ${height} ${isWide ? 'min-w-max' : 'w-max'} ${className}`}
      tabClassName={`gap-2 rounded-[9px] px-3 aria-selected:bg-press ${isWide ? 'grow justify-center' : ''}`}
    />
  )
}
