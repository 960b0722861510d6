import {
  Bot,
  BriefcaseBusiness,
  Bug,
  Code2,
  FilePenLine,
  FileSearch,
  GitPullRequest,
  LayoutDashboard,
  Mail,
  MessagesSquare,
  ScanSearch,
  Search,
  ShieldCheck,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import { createElement } from 'react'

const ICONS: Record<string, LucideIcon> = {
  BriefcaseBusiness,
  Bug,
  Code2,
  FilePenLine,
  FileSearch,
  GitPullRequest,
  LayoutDashboard,
  Mail,
  MessagesSquare,
  ScanSearch,
  Search,
  ShieldCheck,
  Workflow,
}

/** The pictogram that the cloud names for a template; a robot for any other, and for an agent without one. */
export const TemplateIcon = ({ icon = '', size }: { icon?: string | undefined; size: number }) =>
  createElement(ICONS[icon] ?? Bot, { size, 'aria-hidden': true })
