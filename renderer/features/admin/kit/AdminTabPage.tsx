import type { ReactNode } from 'react'
import { useAdmin } from '../../../contexts/admin-tab.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { AdminHeader } from './AdminHeader.tsx'

interface Props {
  /** What changes the whole tab, such as its period; stands at the right of the header. */
  tools?: ReactNode
  children: ReactNode
}

/** A tab that is read from top to bottom, below its name. Tables fill their tab themselves: `AdminTable`. */
export function AdminTabPage({ tools, children }: Props) {
  const { adminTab } = useAdmin()
  return (
    <>
      <AdminHeader>{tools}</AdminHeader>
      <ScrollArea place={`admin ${adminTab}`}>
        {/* How much room there is depends on what is open beside it, more than on the window. */}
        <div className="@container">
          <div className="mx-auto grid w-full max-w-350 gap-6 p-4">{children}</div>
        </div>
      </ScrollArea>
    </>
  )
}
