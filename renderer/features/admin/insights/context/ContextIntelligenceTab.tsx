import { Activity, Brain, DoorOpen, ScrollText } from 'lucide-react'
import { useState } from 'react'
import { getAdminContextIntelligenceStats } from '../../../../api/admin.ts'
import type { AdminContextIntelligence } from '../../../../api/admin-records.ts'
import { PanelStackProvider } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { AdminPeriodSelector } from '../../kit/AdminPeriodSelector.tsx'
import { AdminStatCard } from '../../kit/AdminStatCard.tsx'
import { AdminTabPage } from '../../kit/AdminTabPage.tsx'
import { formatAdminEur } from '../../kit/format.ts'
import type { AdminPeriod } from '../../kit/periods.ts'
import { Loaded } from '../Loaded.tsx'
import { usePeriodLoad } from '../use-period-load.ts'
import { ContextPanels, useContextActions } from './ContextPanels.tsx'
import { HealthCard } from './HealthCard.tsx'
import { Breakdown, GateList } from './Parts.tsx'
import { contextHealthScore, contextIntelligenceSignals, disabledGates, totalsOf } from './signals.ts'

function Report({ report }: { report: AdminContextIntelligence }) {
  const t = useText()
  const act = useContextActions()
  const { memory, tools, digests, missions, aiUsage } = report
  const totals = totalsOf(report)
  const signals = contextIntelligenceSignals(report, totals)
  const score = contextHealthScore(signals)
  const { total, confirmationRate, rejectionRate } = memory.candidates
  const shortcuts = [
    { action: 'memory-review', label: 'admin.contextIntelligence.action.openMemoryInbox', icon: Brain, value: total },
    {
      action: 'audit-panel',
      label: 'admin.contextIntelligence.action.openAuditLog',
      icon: ScrollText,
      value: totals.audit,
    },
    { action: 'diagnostics', label: 'admin.contextIntelligence.action.openDiagnostics', icon: Activity, value: score },
    {
      action: 'gates',
      label: 'admin.contextIntelligence.action.openGates',
      icon: DoorOpen,
      value: disabledGates(report).length,
    },
  ] as const
  return (
    <>
      <HealthCard score={score} signals={signals} onAction={act} />
      <div className="grid grid-cols-2 gap-3 @2xl:grid-cols-4">
        {shortcuts.map(({ action, label, icon: Icon, value }) => (
          <button
            key={action}
            type="button"
            className="flex min-h-13 items-center gap-3 rounded-lg border border-line bg-surface px-4 py-2 text-left transition hover:bg-hover"
            onClick={() => act(action)}
          >
            <Icon size={16} aria-hidden className="shrink-0 text-indigo" />
            <span className="min-w-0 flex-1 truncate">{t(label)}</span>
            <span className="font-semibold tabular-nums">{formatNumber(value)}</span>
          </button>
        ))}
      </div>
      <div className="grid grid-cols-2 gap-3 @2xl:grid-cols-4">
        <AdminStatCard label={t('admin.contextIntelligence.memoryItems')} value={totals.memories} />
        <AdminStatCard
          label={t('admin.contextIntelligence.candidates')}
          value={total}
          trend={{ value: confirmationRate, label: t('admin.contextIntelligence.confirmed') }}
        />
        <AdminStatCard label={t('admin.contextIntelligence.toolRuns')} value={totals.tools} />
        <AdminStatCard label={t('admin.contextIntelligence.promptTokens')} value={aiUsage.promptTokens} />
      </div>
      <section className="grid gap-3">
        <SectionHeading level={3} title={t('admin.contextIntelligence.health')}>
          <span className="ml-auto text-muted">
            {t('admin.contextIntelligence.cost', { amount: formatAdminEur(aiUsage.estimatedCost) })}
          </span>
        </SectionHeading>
        <div className="grid grid-cols-2 gap-3 *:justify-between @2xl:grid-cols-4">
          <AdminStatCard label={t('admin.contextIntelligence.digests')} value={totals.digests} />
          <AdminStatCard
            label={t('admin.contextIntelligence.missionSuccess')}
            value={formatPercent(missions.successRate)}
          />
          <AdminStatCard
            label={t('admin.contextIntelligence.confirmationRate')}
            value={formatPercent(confirmationRate)}
          />
          <AdminStatCard label={t('admin.contextIntelligence.rejectionRate')} value={formatPercent(rejectionRate)} />
        </div>
        <div className="grid gap-3 @sm:grid-cols-2 @2xl:grid-cols-4">
          <Breakdown title={t('admin.contextIntelligence.memoryStatus')} counts={memory.byStatus} />
          <Breakdown title={t('admin.contextIntelligence.topTools')} counts={tools.byTool} />
          <Breakdown title={t('admin.contextIntelligence.memoryKinds')} counts={memory.byKind} />
          <Breakdown title={t('admin.contextIntelligence.digestSources')} counts={digests.bySource} />
        </div>
      </section>
      <section className="grid gap-3">
        <SectionHeading level={3} title={t('admin.contextIntelligence.rolloutGates')}>
          <Button variant="ghost" size="sm" className="ml-auto" onClick={() => act('gates')}>
            {t('admin.contextIntelligence.openGates')}
          </Button>
        </SectionHeading>
        <GateList gates={report.gates} />
      </section>
    </>
  )
}

/** How well agents remember and find what they need, and what to do about it. */
export default function ContextIntelligenceTab() {
  const [period, setPeriod] = useState<AdminPeriod>('30d')
  const load = usePeriodLoad(
    'context-intelligence',
    period,
    (from, to) => getAdminContextIntelligenceStats(from, to),
    'api.admin.fetchContextIntelligenceError',
  )
  return (
    <PanelStackProvider>
      <AdminTabPage tools={<AdminPeriodSelector value={period} onChange={setPeriod} />}>
        <Loaded load={load}>{(report) => <Report report={report} />}</Loaded>
      </AdminTabPage>
      {load.data && <ContextPanels report={load.data} period={period} />}
    </PanelStackProvider>
  )
}
