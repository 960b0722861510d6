import type { ReactNode } from 'react'
import { useAdmin, type AdminTab } from '../../../contexts/admin-tab.tsx'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { ADMIN_NAV_GROUPS } from '../../../shell/sidebar/admin-nav.ts'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'

/** What each tab is there for. The others have a header of their own. */
const ABOUT = {
  agents: 'admin.about.agents',
  alerts: 'admin.about.alerts',
  'audit-log': 'admin.about.auditLog',
  communications: 'admin.communications.description',
  'context-intelligence': 'admin.contextIntelligence.subtitle',
  dashboard: 'admin.about.dashboard',
  errors: 'admin.errors.subtitle',
  onboarding: 'admin.about.onboarding',
  organizations: 'admin.about.organizations',
  rankings: 'admin.rankings.subtitle',
  security: 'admin.about.security',
  users: 'admin.about.users',
  website: 'admin.website.subtitle',
  workspaces: 'admin.about.workspaces',
} as const satisfies Partial<Record<AdminTab, TextKey>>

interface Props {
  /** What changes the whole tab, such as its period. */
  children?: ReactNode
}

/** Begins a tab of the console: its name, and what it is there for. */
export function AdminHeader({ children }: Props) {
  const t = useText()
  const { adminTab } = useAdmin()
  const tab = ADMIN_NAV_GROUPS.flatMap(({ tabs }) => tabs).find(({ id }) => id === adminTab)
  return (
    <ScreenHeader
      level={2}
      title={tab && t(tab.label)}
      icon={tab && <tab.icon aria-hidden />}
      detail={Object.hasOwn(ABOUT, adminTab) && t(ABOUT[adminTab as keyof typeof ABOUT])}
    >
      {children}
    </ScreenHeader>
  )
}
