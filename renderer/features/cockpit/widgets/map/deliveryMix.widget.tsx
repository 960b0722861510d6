/*
 * Shows for each module how many assignees are people and how many are agents, as bars that grow
 * from a middle line to both sides. The rows and the agents' share come from deliveryMix, which
 * has already sorted, filtered and cut them, so they are drawn as they come. The smallest density
 * shows the share alone.
 */
import { Scale } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { Legend } from '../../../../ui/figures/legend.tsx'
import { ScrollList } from '../../kit/ScrollList.tsx'
import { WidgetBigNumber, WidgetEmptyState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { deliveryMix, NO_MODULE } from './mission-modules.ts'

/** Who works on what: people to the left, agents to the right. */
export default function DeliveryMixWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  const isXs = isXsDensity(useWidgetDensity())
  // The share is a whole percentage over the returned rows, not over modules that were cut off.
  const { rows, agentShare } = deliveryMix(data.dashboard.missions)
  const { onConfigureAgents } = actions
  const moduleName = (name: string) => (name === NO_MODULE ? t('cockpit.widgets.noModule') : name)
  // Comes before the check for empty rows, so the smallest density shows a share of 0 when nobody
  // is assigned.
  if (isXs)
    return (
      <WidgetBigNumber icon={Scale} value={formatPercent(agentShare)} label={t('cockpit.widgets.deliveryMix.glance')} />
    )
  // The rows have most people first, so this is the module with the most people; the button at the
  // bottom names it.
  const [first] = rows
  if (!first)
    return (
      <WidgetEmptyState
        icon={Scale}
        title={t('cockpit.widgets.deliveryMix.empty')}
        hint={t('cockpit.widgets.deliveryMix.emptyHint')}
      />
    )
  return (
    <>
      <WidgetEyebrow
        icon={Scale}
        hue="cyan"
        label={t('cockpit.widgets.deliveryMix')}
        meta={t('cockpit.widgets.deliveryMix.agentShare', { value: formatPercent(agentShare) })}
      />
      <Legend
        entries={[
          { key: 'human', hue: 'emerald', label: t('cockpit.widgets.deliveryMix.human') },
          { key: 'agent', hue: 'cyan', label: t('cockpit.widgets.deliveryMix.agent') },
        ]}
      />
      <ScrollList label={t('cockpit.widgets.deliveryMix')} className="mt-2 grid content-evenly gap-1.5">
        {rows.map(({ name, human, agent, blocked }) => {
          // Each side has half of the track, so one assignee is worth 50 divided by all of the
          // row. With 3 people and 1 agent that is 12.5: 37.5% to the left and 12.5% to the right.
          // The bars compare shares within a row, not sizes between rows. deliveryMix drops rows
          // without assignees, which keeps the divisor above zero.
          const half = 50 / (human + agent)
          return (
            <li key={name} className="grid grid-cols-[5rem_minmax(0,1fr)_6.5rem] items-center gap-2 text-xs">
              <span className="truncate text-right">{moduleName(name)}</span>
              <span aria-hidden className="relative h-3 overflow-hidden rounded-full bg-press">
                <i className="absolute inset-y-0 right-1/2 bg-emerald" style={{ width: `${human * half}%` }} />
                <i className="absolute inset-y-0 left-1/2 bg-cyan" style={{ width: `${agent * half}%` }} />
                <i className="absolute inset-y-0 left-1/2 w-px bg-surface" />
              </span>
              <span className="text-muted tabular-nums">
                {t('cockpit.widgets.deliveryMix.tip', { human: formatNumber(human), agent: formatNumber(agent) })}
                {blocked > 0 && (
                  <span className="ml-1.5 text-rose">
                    {t('cockpit.widgets.deliveryMix.blocked', { count: blocked })}
                  </span>
                )}
              </span>
            </li>
          )
        })}
      </ScrollList>
      {onConfigureAgents && (
        <button
          type="button"
          onClick={onConfigureAgents}
          className="mt-2 shrink-0 truncate rounded-md border border-line px-2.5 py-1.5 text-left text-xs transition hover:bg-hover"
        >
          {t('cockpit.widgets.deliveryMix.footer', { module: moduleName(first.name) })}
        </button>
      )}
    </>
  )
}
