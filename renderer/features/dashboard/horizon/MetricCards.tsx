/*
 * Shows four tiles, for agents, documents, gates and pipelines, each of which opens the panel of
 * its name. Three of them take value and trouble from dayCounts, while the agents tile is worked
 * out here from the dashboard itself. The list is built anew on each render and then drawn by one
 * shared piece of markup.
 */
import { Bot, Library, ShieldQuestion, Workflow } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { dayCounts, WidgetStatTile, type CockpitWidgetData, type DayCount } from '../../cockpit/public.ts'

/** The four counts that a day begins with. Each leads to what it counts. */
export function MetricCards({ data, onOpen }: { data: CockpitWidgetData; onOpen(panel: string): void }) {
  const t = useText()
  // Absent pipelines count as an empty list, so the number of enabled ones below is 0.
  const { dashboard, dashboardLoading, pipelines: all = [] } = data
  const { done, total } = dashboard.stats.missions
  const { documents, gates, pipelines } = dayCounts(data)
  // A trouble takes the place of the usual caption, but the value is shown as it came. A caption
  // of false stands for none, as with a count of 0 documents.
  const shown = ({ value, trouble }: DayCount, caption: string | false) => ({
    value,
    caption: trouble ? t(trouble) : caption,
  })
  // The agents tile has its own loading case, a dash for the number, because an empty dashboard
  // would otherwise read as 0 agents. The ready figure counts enabled pipelines only, so it can be
  // lower than the number above it. The const assertion keeps the panel names and hues as literal
  // types.
  const cards = [
    {
      panel: 'agents',
      icon: Bot,
      hue: 'violet',
      label: t('dashboard.hz.activeAgents'),
      value: dashboardLoading ? '–' : dashboard.agents.length,
      caption: dashboardLoading ? t('common.loading') : t('dashboard.hz.missionsDone', { ratio: `${done}/${total}` }),
    },
    {
      panel: 'documents',
      icon: Library,
      hue: 'emerald',
      label: t('dashboard.hz.documents'),
      ...shown(documents, documents.count > 0 && t('dashboard.hz.active')),
    },
    {
      panel: 'gates',
      icon: ShieldQuestion,
      hue: 'rose',
      label: t('dashboard.hz.humanGates'),
      ...shown(gates, t(gates.count ? 'dashboard.hz.pending' : 'dashboard.hz.allClear')),
    },
    {
      panel: 'pipelines',
      icon: Workflow,
      hue: 'amber',
      label: t('dashboard.hz.pipelines'),
      ...shown(
        pipelines,
        pipelines.count > 0 && t('dashboard.hz.ready', { count: all.filter((one) => one.enabled).length }),
      ),
    },
  ] as const
  // Only the gates tile changes its frame, and only while its count is above 0, so that it stands
  // out when something waits for a decision.
  return (
    <ul className="grid h-full grid-cols-2 gap-4 @min-[640px]:grid-cols-4 @min-[880px]:grid-cols-2">
      {cards.map(({ panel, ...card }) => (
        <li
          key={panel}
          className={`flex min-h-38 rounded-lg border bg-surface p-4 transition hover:border-line-strong ${panel === 'gates' && gates.count > 0 ? 'border-rose/40 ring-3 ring-rose/12' : 'border-line'}`}
        >
          <WidgetStatTile {...card} isAlone pad={2} onClick={() => onOpen(panel)} />
        </li>
      ))}
    </ul>
  )
}
