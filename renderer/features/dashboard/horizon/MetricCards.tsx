import { Bot, Library, ShieldQuestion, Workflow } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { gatesDetail, WidgetStatTile, type CockpitWidgetData } from '../../cockpit/public.ts'

/** The four counts that a day begins with. Each leads to what it counts. */
export function MetricCards({ data, onOpen }: { data: CockpitWidgetData; onOpen(panel: string): void }) {
  const t = useText()
  const { dashboard, documentsTotal = 0, pipelines = [], pendingApprovals = [], agentPendingProposals = [] } = data
  const { done, total } = dashboard.stats.missions
  const gates = pendingApprovals.length + agentPendingProposals.length
  const { dashboardLoading = false, tier2Loading = false, areGatesUnknown = false, unknown } = data
  /** What isn't there yet, or can't be read, is no zero. */
  const counted = (value: number, isLoading: boolean, isUnknown: boolean, caption: string | false) =>
    value || !(isLoading || isUnknown)
      ? { value, caption }
      : { value: '–', caption: t(isLoading ? 'common.loading' : 'common.loadingError') }
  const cards = [
    {
      panel: 'agents',
      icon: Bot,
      hue: 'violet',
      label: t('dashboard.hz.activeAgents'),
      ...counted(
        dashboard.agents.length,
        dashboardLoading,
        false,
        t('dashboard.hz.missionsDone', { ratio: `${done}/${total}` }),
      ),
    },
    {
      panel: 'documents',
      icon: Library,
      hue: 'emerald',
      label: t('dashboard.hz.documents'),
      ...counted(
        documentsTotal,
        tier2Loading,
        unknown?.includes('documents') ?? false,
        documentsTotal > 0 && t('dashboard.hz.active'),
      ),
    },
    {
      panel: 'gates',
      icon: ShieldQuestion,
      hue: 'rose',
      label: t('dashboard.hz.humanGates'),
      ...counted(gates, tier2Loading, areGatesUnknown, t(gatesDetail(gates, data))),
    },
    {
      panel: 'pipelines',
      icon: Workflow,
      hue: 'amber',
      label: t('dashboard.hz.pipelines'),
      ...counted(
        pipelines.length,
        tier2Loading,
        unknown?.includes('pipelines') ?? false,
        pipelines.length > 0 && t('dashboard.hz.ready', { count: pipelines.filter((one) => one.enabled).length }),
      ),
    },
  ] as const
  return (
    <ul className="grid h-full grid-cols-2 gap-4 @min-[640px]:grid-cols-4 @min-[880px]:grid-cols-2">
      {cards.map(({ panel, ...card }) => (
        <li
          key={panel}
          className={`flex min-h-38 rounded-lg border bg-surface p-4 transition hover:border-line-strong ${panel === 'gates' && gates > 0 ? 'border-rose/40 ring-3 ring-rose/12' : 'border-line'}`}
        >
          <WidgetStatTile {...card} isAlone pad={2} onClick={() => onOpen(panel)} />
        </li>
      ))}
    </ul>
  )
}
