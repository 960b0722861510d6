/*
 * Shows the state of the agents, their missions, their tool use and the requests they could not
 * meet, for one chosen period. The period lives in the tab and goes into two separate loads, one
 * for the statistics and one for the gaps. Statistics are handed down as plain data once they are
 * there, while the gaps section gets its whole load and deals with waiting and failure itself. A
 * failure of one therefore leaves the other readable.
 */
import { useState } from 'react'
import { getAdminAgentStats, getAdminCapabilityGaps } from '../../../api/admin.ts'
import type { AdminAgentStats, AdminCapabilityGaps } from '../../../api/admin-records.ts'
import { useText } from '../../../core/i18n.ts'
import { WidgetPercentRing } from '../../../ui/figures/rings.tsx'
import { formatNumber, formatPercent } from '../../../ui/format/number-format.ts'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import type { AdminLoad } from '../data/use-admin-load.ts'
import { AdminAreaChart } from '../kit/AdminAreaChart.tsx'
import { AdminPeriodSelector } from '../kit/AdminPeriodSelector.tsx'
import { AdminRetryBanner } from '../kit/AdminRetryBanner.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { HueBadge } from '../kit/AdminStatusBadge.tsx'
import { AdminTabPage } from '../kit/AdminTabPage.tsx'
import { formatAdminDate, formatAdminPercent } from '../kit/format.ts'
import type { AdminPeriod } from '../kit/periods.ts'
import { FigureTable } from './FigureTable.tsx'
import { formatDurationMs } from './figures.ts'
import { gapKind } from './gap-kinds.ts'
import { Loaded } from './Loaded.tsx'
import { usePeriodLoad } from './use-period-load.ts'

/**
 * The ring and the counts are drawn even when nothing has run; the chart is left out if there are
 * no days to plot.
 */
function Missions({ missionRuns }: Pick<AdminAgentStats, 'missionRuns'>) {
  const t = useText()
  // The success rate goes to the ring as its share and to formatPercent as its text, so both have
  // to read it on the same scale. In the chart, value stands for completed missions and value2 for
  // failed ones; running missions are in the counts but not in the daily series.
  const { total, running, completed, successRate, byDay } = missionRuns
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('admin.agents.missionExecution')} />
      <div className="grid gap-3 @2xl:grid-cols-[20rem_minmax(0,1fr)]">
        <Surface className="flex items-center gap-6 p-4 @2xl:flex-col @2xl:justify-center @2xl:p-6">
          <WidgetPercentRing pct={successRate} hue="emerald" size={148} center={formatPercent(successRate)} />
          <dl className="grid flex-1 gap-2 @2xl:w-full @2xl:flex-none">
            {(
              [
                ['admin.agents.total', total],
                ['admin.agents.running', running],
                ['admin.agents.completed', completed],
              ] as const
            ).map(([label, count]) => (
              <div key={label} className="flex justify-between gap-3">
                <dt className="text-muted">{t(label)}</dt>
                <dd className="font-semibold tabular-nums">{formatNumber(count)}</dd>
              </div>
            ))}
          </dl>
        </Surface>
        {byDay.length > 0 && (
          <AdminAreaChart
            title={t('admin.agents.missionsPerDay')}
            data={byDay.map(({ date, completed: value, failed }) => ({ date, value, value2: failed }))}
            labels={{ value: t('admin.agents.succeeded'), value2: t('admin.agents.failed') }}
            colors={{ value: '#6366f1', value2: '#ef4444' }}
          />
        )}
      </div>
    </section>
  )
}

/**
 * The three cards sum up the period, and the table below breaks it down by tool. An empty list of
 * tools drops the table but keeps the cards.
 */
function Tools({ toolExecutions }: Pick<AdminAgentStats, 'toolExecutions'>) {
  const t = useText()
  // This average spans the whole period. Each tool in the list has a field of the same name, which
  // is renamed to average there so that the two are not mixed up.
  const { total, avgDurationMs, errorRate, topTools } = toolExecutions
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('admin.agents.toolExecutions')} />
      <div className="grid gap-3 @sm:grid-cols-3">
        <AdminStatCard label={t('admin.agents.total')} value={total} />
        <AdminStatCard label={t('admin.agents.avgDuration')} value={formatDurationMs(avgDurationMs)} />
        <AdminStatCard label={t('admin.agents.errorRate')} value={formatAdminPercent(errorRate)} />
      </div>
      {topTools.length > 0 && (
        <FigureTable
          title={t('admin.agents.topTools')}
          columns={[t('admin.agents.thTool'), t('admin.agents.thExecutions'), t('admin.agents.thAvgDuration')]}
          figuresFrom={1}
          rows={topTools.map(({ toolId, toolName, count, avgDurationMs: average }) => ({
            id: toolId,
            cells: [toolName, formatNumber(count), formatDurationMs(average)],
          }))}
        />
      )}
    </section>
  )
}

/**
 * Takes the load rather than its data because it shows its own retry banner. The heading and the
 * hint stay in place whatever the state of the load.
 */
function Gaps({ load }: { load: AdminLoad<AdminCapabilityGaps> }) {
  const t = useText()
  // Before the first answer the defaults stand in, so neither the total nor the table appears. The
  // empty notice also asks for load.data, since an empty list alone could mean that nothing has
  // arrived yet.
  const { total = 0, topGaps = [] } = load.data ?? {}
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('admin.agents.capabilityGaps')}>
        {total > 0 && (
          <span className="ml-auto text-xs text-muted">{t('admin.agents.capabilityGapsTotal', { count: total })}</span>
        )}
      </SectionHeading>
      <p className="text-muted">{t('admin.agents.capabilityGapsHint')}</p>
      <AdminRetryBanner load={load} />
      {topGaps.length > 0 && (
        <FigureTable
          title={t('admin.agents.capabilityGaps')}
          columns={[
            t('admin.agents.thGoal'),
            t('admin.agents.thKind'),
            t('admin.agents.thCount'),
            t('admin.agents.thLastSeen'),
          ]}
          figuresFrom={2}
          rows={topGaps.map(({ goal, kind, count, lastSeenAt }) => {
            // The raw kind stays part of the row id, next to the goal: the same goal may be listed
            // under two kinds, and the goal alone would then give two rows one id. Two text
            // columns come before the figures, hence figuresFrom is 2.
            const { hue, label } = gapKind(kind)
            return {
              id: `${kind} ${goal}`,
              cells: [
                goal,
                <HueBadge key={kind} hue={hue}>
                  {t(label)}
                </HueBadge>,
                formatNumber(count),
                formatAdminDate(lastSeenAt),
              ],
            }
          })}
        />
      )}
      {load.data && topGaps.length === 0 && (
        <Surface className="p-4 text-muted">{t('admin.agents.capabilityGapsEmpty')}</Surface>
      )}
    </section>
  )
}

/** What agents do on the platform, and what they could not. */
export default function AdminAgentsTab() {
  const t = useText()
  // Shared by both loads, so that the statistics and the gaps speak of the same period.
  const [period, setPeriod] = useState<AdminPeriod>('30d')
  const load = usePeriodLoad('agents', period, getAdminAgentStats, 'api.admin.fetchAgentStatsError')
  // Asked for right away, beside the statistics, and not when its section appears: hooks have to
  // run on each render, and the answer may be there by then. The section waits until the
  // statistics have data or an error, so it does not show up above content still to come, yet a
  // failed first load does not hide it.
  const gaps = usePeriodLoad('capability-gaps', period, getAdminCapabilityGaps, 'api.admin.fetchCapabilityGapsError')
  return (
    <AdminTabPage tools={<AdminPeriodSelector value={period} onChange={setPeriod} />}>
      <Loaded load={load}>
        {({ agentStatus, missionRuns, toolExecutions }) => (
          <>
            <div className="grid gap-3 @sm:grid-cols-3">
              <FigureTile
                label={t('admin.agents.activeAgents')}
                value={<span className="text-emerald">{formatNumber(agentStatus.active)}</span>}
              />
              <FigureTile
                label={t('admin.agents.paused')}
                value={<span className="text-amber">{formatNumber(agentStatus.paused)}</span>}
              />
              <FigureTile
                label={t('admin.agents.disabled')}
                value={<span className="text-slate">{formatNumber(agentStatus.disabled)}</span>}
              />
            </div>
            <Missions missionRuns={missionRuns} />
            <Tools toolExecutions={toolExecutions} />
          </>
        )}
      </Loaded>
      {(load.data || load.error) && <Gaps load={gaps} />}
    </AdminTabPage>
  )
}
