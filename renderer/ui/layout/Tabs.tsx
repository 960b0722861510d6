import type { ReactNode } from 'react'
import { TabList, type TabsProps } from './TabList.tsx'

interface Props<Id extends string> extends TabsProps<Id> {
  /** Tools that belong to what the tabs divide. */
  end?: ReactNode
}

/** Divide a panel or a pane: a line of them, 40 px high, below its header. */
export const Tabs = <Id extends string>({ end, className = 'px-4', ...props }: Props<Id>) => (
  <div className={`flex shrink-0 flex-wrap items-center gap-x-4 border-b border-line ${className}`}>
    <TabList
      {...props}
      className="flex h-10 w-max gap-5"
      // Room for the ring of the focus, without moving the words.
      stripClassName="-mx-1.5 px-1.5"
      tabClassName="relative -mx-1.5 gap-1.5 px-1.5 after:absolute after:inset-x-1.5 after:bottom-0 after:h-0.5 after:rounded-t-full aria-selected:after:bg-ink"
    />
    {end && <div className="ml-auto flex flex-wrap items-center gap-1 py-1">{end}</div>}
  </div>
)
