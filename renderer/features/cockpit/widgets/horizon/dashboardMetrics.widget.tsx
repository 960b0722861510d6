import { Bot, Library, ShieldQuestion, Workflow, type LucideIcon } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { WidgetSparkTile, WidgetTileGrid } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { gatesDetail } from './gates.ts'

const TILES = ['agents', 'documents', 'gates', 'pipelines'] as const
type Tile = (typeof TILES)[number]

/** The counts that a day begins with. */
export default function DashboardMetricsWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const stored = config?.['metricsTiles']
  const chosen = Array.isArray(stored) ? stored.flatMap((one) => TILES.find((tile) => tile === one) ?? []) : []
  const layout = isXs ? 'grid' : readConfigOption(config, 'layoutMode', ['grid', 'row', 'stack'], 'grid')

  const { agents, stats } = data.dashboard
  const { documentsTotal = 0, pipelines = [], pendingApprovals = [], agentPendingProposals = [] } = data
  const gates = pendingApprovals.length + agentPendingProposals.length
  const { openDashboardPanel } = actions
  const counted = (part: 'documents' | 'pipelines', value: number, some: TextKey, none: TextKey) =>
    !value && data.unknown?.includes(part)
      ? { value: '–', detail: t('common.loadingError') }
      : { value, detail: t(value ? some : none) }
  const tiles: Record<Tile, { icon: LucideIcon; label: string; value: number | string; detail: string; hue: Hue }> = {
    agents: {
      icon: Bot,
      label: t('dashboard.hz.activeAgents'),
      value: agents.length,
      detail: t('dashboard.hz.missionsDone', {
        ratio: `${stats?.missions?.done ?? '—'}/${stats?.missions?.total ?? '—'}`,
      }),
      hue: 'violet',
    },
    documents: {
      icon: Library,
      label: t('dashboard.hz.documents'),
      ...counted('documents', documentsTotal, 'dashboard.hz.active', 'dashboard.hz.noDocs'),
      hue: 'emerald',
    },
    gates: {
      icon: ShieldQuestion,
      label: t('dashboard.hz.humanGates'),
      value: gates,
      detail: t(gatesDetail(gates, data)),
      hue: gates ? 'rose' : 'blue',
    },
    pipelines: {
      icon: Workflow,
      label: t('dashboard.hz.pipelines'),
      ...counted('pipelines', pipelines.length, 'dashboard.hz.activePipelines', 'dashboard.hz.noPipelines'),
      hue: 'amber',
    },
  }
  return (
    <WidgetTileGrid layout={layout}>
      {(chosen.length ? chosen : TILES).map((tile) => (
        <WidgetSparkTile key={tile} {...tiles[tile]} onClick={openDashboardPanel && (() => openDashboardPanel(tile))} />
      ))}
    </WidgetTileGrid>
  )
}
