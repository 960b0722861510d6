import {
  Bot,
  ChartBarBig,
  Donut,
  FileText,
  Gauge,
  Hash,
  Kanban,
  List,
  Target,
  Workflow,
  type LucideIcon,
} from 'lucide-react'
import type { MetricSource, MetricViz } from '../../../api/cockpit-figures.ts'

export const METRIC_SOURCE_ICONS: Record<MetricSource, LucideIcon> = {
  missions: Target,
  cards: Kanban,
  agents: Bot,
  documents: FileText,
  pipelines: Workflow,
}

export const METRIC_VIZ_ICONS: Record<MetricViz, LucideIcon> = {
  number: Hash,
  progress: Gauge,
  donut: Donut,
  bars: ChartBarBig,
  list: List,
}
