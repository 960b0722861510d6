import { Ban, Coins, Eye, MessageCircle, MousePointerClick, Rocket, Sparkles, UserRound } from 'lucide-react'
import type { PellAnalytics, PellAssistantConfig } from '../../../api/admin-pell.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatNumber, formatPercent } from '../../../ui/format/number-format.ts'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { AdminAreaChart } from '../kit/AdminAreaChart.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { formatAdminPercent } from '../kit/format.ts'
import { eurosOf, formatCost, gaugeOf, parisDay, positiveRate, spentOn } from './figures.ts'

interface Props {
  config: PellAssistantConfig
  analytics: PellAnalytics
}

const TOTALS = [
  ['conversations30d', 'conversations', MessageCircle],
  ['messages30d', 'userMessages', UserRound],
  ['actions30d', 'actionClicks', MousePointerClick],
  ['blocked30d', 'blockedRequests', Ban],
] as const
const PERIODS = ['last7Days', 'last30Days', 'last3Months', 'last12Months'] as const
const DISCOVERY = [
  ['heroHints', 'heroCoreHints', Eye],
  ['heroOpens', 'heroCoreOpens', MessageCircle],
  ['fairyShows', 'fairyIntroShows', Sparkles],
  ['fairyOpens', 'fairyIntroOpens', MessageCircle],
  ['launcherOpens', 'floatingLauncherOpens', Rocket],
] as const

const colourOf = (percent: number) => (percent >= 90 ? 'bg-rose' : percent >= 75 ? 'bg-amber' : 'bg-indigo')

function Budget({ config, analytics }: Props) {
  const t = useText()
  const spent = spentOn(parisDay(useNow('minute')), analytics.daily)
  const percent = gaugeOf(spent, config.dailyBudgetEur)
  const budget = formatNumber(config.dailyBudgetEur, { style: 'currency', currency: 'EUR' })
  return (
    <section aria-labelledby="pell-budget-heading">
      <Surface className="grid gap-3 p-4">
        <div className="flex flex-wrap items-end justify-between gap-x-6 gap-y-2">
          <div>
            <SectionHeading id="pell-budget-heading" title={t('admin.pell.dailyBudget')} level={3} />
            <p className="text-xs text-muted">{t('admin.pell.spentToday')}</p>
          </div>
          <p className="text-right tabular-nums">
            <span className="block font-figure text-xl leading-7 font-bold">{formatCost(spent)}</span>
            <span className="text-xs text-muted">/ {budget}</span>
          </p>
        </div>
        <div className="h-2 overflow-hidden rounded-full bg-press">
          <div className={`h-full rounded-full ${colourOf(percent)}`} style={{ width: `${percent}%` }} />
        </div>
        <div className="flex flex-wrap justify-between gap-x-4 text-xs text-muted tabular-nums">
          <span>{formatAdminPercent(percent)}</span>
          <span>{t('admin.pell.positiveFeedback', { rate: formatPercent(positiveRate(analytics.totals)) })}</span>
        </div>
      </Surface>
    </section>
  )
}

/** What the assistant did and cost. */
export function PellAdminOverview({ config, analytics }: Props) {
  const t = useText()
  const { totals, costPeriods, daily } = analytics
  return (
    <>
      <div className="grid gap-3 *:justify-between @sm:grid-cols-2 @2xl:grid-cols-4">
        {TOTALS.map(([label, name, Icon]) => (
          <AdminStatCard
            key={name}
            label={t(`admin.pell.${label}`)}
            value={totals?.[name]}
            icon={<Icon aria-hidden />}
          />
        ))}
      </div>
      <Budget config={config} analytics={analytics} />
      <section aria-labelledby="pell-cost-periods-heading" className="grid gap-2">
        <div>
          <SectionHeading id="pell-cost-periods-heading" title={t('admin.pell.costPeriods')} level={3} />
          <p className="text-xs text-muted">{t('admin.pell.cost')}</p>
        </div>
        <div className="grid gap-3 *:justify-between @sm:grid-cols-2 @2xl:grid-cols-4">
          {PERIODS.map((period) => (
            <AdminStatCard
              key={period}
              label={t(`admin.pell.${period}`)}
              value={formatCost(eurosOf(costPeriods?.[period]))}
              icon={<Coins aria-hidden />}
            />
          ))}
        </div>
      </section>
      <section aria-labelledby="pell-discovery-heading" className="grid gap-2">
        <SectionHeading id="pell-discovery-heading" title={t('admin.pell.discoveryActivity')} level={3} />
        <div className="grid gap-3 *:justify-between @sm:grid-cols-2 @2xl:grid-cols-3 @5xl:grid-cols-5">
          {DISCOVERY.map(([label, name, Icon]) => (
            <AdminStatCard
              key={name}
              label={t(`admin.pell.${label}`)}
              value={totals?.[name]}
              icon={<Icon aria-hidden />}
            />
          ))}
        </div>
      </section>
      <div className="grid gap-3 @2xl:grid-cols-2">
        <AdminAreaChart
          title={t('admin.pell.activity')}
          data={daily.map(({ dayKey, userMessages, conversations }) => ({
            date: dayKey,
            value: userMessages,
            value2: conversations,
          }))}
          labels={{ value: t('admin.pell.messages'), value2: t('admin.pell.conversations30d') }}
          colors={{ value: '#818cf8', value2: '#22d3ee' }}
        />
        <AdminAreaChart
          title={t('admin.pell.cost')}
          data={daily.map(({ dayKey, costMicroEur }) => ({ date: dayKey, value: eurosOf(costMicroEur) * 100 }))}
          labels={{ value: t('admin.pell.cents') }}
          colors={{ value: '#a78bfa' }}
        />
      </div>
    </>
  )
}
