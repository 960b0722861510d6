import { TabList, type TabsProps } from './TabList.tsx'

/** Divide a panel or a pane: a line of them, 40 px high, below its header. */
export const Tabs = <Id extends string>({ className = 'px-4', ...props }: TabsProps<Id>) => (
  <div className="flex shrink-0 border-b border-line">
    <TabList
      {...props}
      className={`flex h-10 w-max gap-5 ${className}`}
      tabClassName="relative gap-1.5 after:absolute after:inset-x-0 after:bottom-0 after:h-0.5 after:rounded-t-full aria-selected:after:bg-ink"
    />
  </div>
)
