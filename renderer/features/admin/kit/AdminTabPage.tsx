import type { ReactNode } from 'react'
import { useAdmin } from '../../../contexts/admin-tab.tsx'
import { useText } from '../../../core/i18n.ts'
import { ADMIN_NAV_GROUPS } from '../../../shell/sidebar/admin-nav.ts'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'

interface Props {
  /** What changes the whole tab, such as its period; stands at the right of the header. */
  tools?: ReactNode
  children: ReactNode
}

/** A tab that is read from top to bottom, below its name. Tables fill their tab themselves: `AdminTable`. */
export function AdminTabPage({ tools, children }: Props) {
  const t = useText()
  const { adminTab } = useAdmin()
  const tab = ADMIN_NAV_GROUPS.flatMap(({ tabs }) => tabs).find(({ id }) => id === adminTab)
  return (
    <>
      <ScreenHeader title={tab && t(tab.label)} icon={tab && <tab.icon aria-hidden />} level={2}>
        {tools}
      </ScreenHeader>
      <ScrollArea place={`admin ${adminTab}`}>
        <div className="mx-auto grid w-full max-w-350 gap-6 p-4">{children}</div>
      </ScrollArea>
    </>
  )
}
