/*
 * Describes the administration's navigation as plain data: titled groups of tabs, each tab pairing
 * an AdminTab id with a label and an icon. Titles and labels are text keys, so whoever draws the
 * list has to translate them. The types tie ids and keys to their unions, and no entry carries a
 * permission.
 */
import {
  Activity,
  Bell,
  Bot,
  Boxes,
  Brain,
  Building2,
  Bug,
  ChartColumn,
  Globe,
  Megaphone,
  MessageSquareText,
  Route,
  ScrollText,
  Shield,
  Sparkles,
  Trophy,
  UsersRound,
  type LucideIcon,
} from 'lucide-react'
import type { AdminTab } from '../../contexts/admin-tab.tsx'
import type { TextKey } from '../../core/texts.ts'

interface AdminNavGroup {
  /**
   * May be the same key as a tab's label: 'admin.nav.users' names both a group and its first tab,
   * so a new wording changes both.
   */
  title: TextKey
  /**
   * The label cannot be derived from the id: 'onboarding' uses 'admin.nav.funnel', and 'feedback'
   * uses a key outside admin.nav.
   */
  tabs: readonly { id: AdminTab; label: TextKey; icon: LucideIcon }[]
}

/** The pages of the platform's administration. */
export const ADMIN_NAV_GROUPS: readonly AdminNavGroup[] = [
  {
    title: 'admin.nav.overview',
    tabs: [
      { id: 'dashboard', label: 'admin.nav.dashboard', icon: ChartColumn },
      { id: 'alerts', label: 'admin.nav.alerts', icon: Bell },
      { id: 'errors', label: 'admin.nav.errors', icon: Bug },
      { id: 'website', label: 'admin.nav.website', icon: Globe },
      { id: 'pell', label: 'admin.nav.pell', icon: Sparkles },
      { id: 'feedback', label: 'feedback.adminTitle', icon: MessageSquareText },
      { id: 'communications', label: 'admin.nav.communications', icon: Megaphone },
    ],
  },
  {
    title: 'admin.nav.users',
    tabs: [
      { id: 'users', label: 'admin.nav.users', icon: UsersRound },
      { id: 'organizations', label: 'admin.nav.organizations', icon: Building2 },
      { id: 'workspaces', label: 'admin.nav.workspaces', icon: Boxes },
      { id: 'onboarding', label: 'admin.nav.funnel', icon: Route },
      { id: 'rankings', label: 'admin.nav.rankings', icon: Trophy },
    ],
  },
  {
    title: 'admin.nav.business',
    tabs: [{ id: 'ai-models', label: 'admin.nav.aiModels', icon: Activity }],
  },
  {
    title: 'admin.nav.platform',
    tabs: [
      { id: 'agents', label: 'admin.nav.agents', icon: Bot },
      { id: 'context-intelligence', label: 'admin.nav.contextIntelligence', icon: Brain },
      { id: 'security', label: 'admin.nav.security', icon: Shield },
      { id: 'audit-log', label: 'admin.nav.auditLog', icon: ScrollText },
    ],
  },
]
