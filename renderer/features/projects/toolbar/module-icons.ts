import {
  Activity,
  CalendarClock,
  Compass,
  FileText,
  Mail,
  Milestone,
  SquareKanban,
  Waypoints,
  type LucideIcon,
} from 'lucide-react'
import type { ProjectModule } from '../page-context.ts'

export const PROJECT_MODULE_ICONS: Record<ProjectModule, LucideIcon> = {
  overview: Compass,
  tasks: SquareKanban,
  documents: FileText,
  roadmap: Milestone,
  messages: Mail,
  deadlines: CalendarClock,
  activity: Activity,
  orchestration: Waypoints,
}
