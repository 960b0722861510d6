/*
 * Draws up to four clickable figures for the dashboard: agents, documents, gates and pipelines.
 * The agents tile is built straight from the dashboard data. The other three go through dayCounts,
 * which tells a real zero from a figure that is still loading or could not be read. The widget's
 * config picks the tiles, their order and the layout.
 */
import { Bot, Library, ShieldQuestion, Workflow, type LucideIcon } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { readConfigOption } from '../../kit/options.ts'
import { WidgetSparkTile, WidgetTileGrid } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { dayCounts, type DayCount } from './day-counts.ts'

const TILES = ['agents', 'documents', 'gates', 'pipelines'] as const
type Tile = (typeof TILES)[number]

/** The counts that a day begins with. */
export default function DashboardMetricsWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  const stored = config?.['metricsTiles']
  // Keeps the stored order and drops names that are not tiles, since flatMap flattens the empty
  // list away: ['gates', 'x'] becomes ['gates'].
  const chosen = Array.isArray(stored) ? stored.flatMap((one) => TILES.find((tile) => tile === one) ?? []) : []
  // The smallest density takes the grid whatever layout is stored.
  const layout = isXs ? 'grid' : readConfigOption(config, 'layoutMode', ['grid', 'row', 'stack'], 'grid')

  const { agents, stats } = data.dashboard
  const { documents, gates, pipelines } = dayCounts(data)
  const { openDashboardPanel } = actions
  // A trouble text goes before the wording for some or none, so a missing figure reads '–' with
  // the loading text and not "nothing there".
  const shown = ({ count, value, trouble }: DayCount, some: TextKey, none: TextKey) => ({
    value,
    detail: t(trouble ?? (count ? some : none)),
  })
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
      ...shown(documents, 'dashboard.hz.active', 'dashboard.hz.noDocs'),
      hue: 'emerald',
    },
    gates: {
      icon: ShieldQuestion,
      label: t('dashboard.hz.humanGates'),
      ...shown(gates, 'dashboard.hz.pending', 'dashboard.hz.allClear'),
      hue: gates.count ? 'rose' : 'blue',
    },
    pipelines: {
      icon: Workflow,
      label: t('dashboard.hz.pipelines'),
      ...shown(pipelines, 'dashboard.hz.activePipelines', 'dashboard.hz.noPipelines'),
      hue: 'amber',
    },
  }
  // With no valid choice the full set shows. The tile's name is also the name of the panel it
  // opens.
  return (
    <WidgetTileGrid layout={layout}>
      {(chosen.length ? chosen : TILES).map((tile) => (
        <WidgetSparkTile key={tile} {...tiles[tile]} onClick={openDashboardPanel && (() => openDashboardPanel(tile))} />
      ))}
    </WidgetTileGrid>
  )
}
