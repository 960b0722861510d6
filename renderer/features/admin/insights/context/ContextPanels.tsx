/*
 * Opens the side panels of the context insights tab and decides what each one shows. An action
 * from a signal or button goes through useContextActions, which turns it into a panel entry and
 * pushes it on the shared panel stack. ContextPanels then draws that entry by its type, from the
 * report and period it holds. The type strings in PANELS and in the switch must stay equal, or an
 * entry falls through to RegisteredPanel.
 */
import { Suspense } from 'react'
import type { AdminContextIntelligence } from '../../../../api/admin-records.ts'
import { readLastOrgWorkspace, type WorkspacePair } from '../../../../contexts/session/last-workspace.ts'
import type { PanelStackEntry } from '../../../../core/panel-stack.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { RegisteredPanel } from '../../../../shell/panels/PanelHost.tsx'
import { PanelLoading } from '../../../../shell/panels/PanelLoading.tsx'
import { StackedPanelHost } from '../../../../shell/panels/StackedPanelHost.tsx'
import { PaneEmpty } from '../../../../ui/layout/PaneState.tsx'
import { MemoryReviewPanel } from '../../../agents/public.ts'
import type { AdminPeriod } from '../../kit/periods.ts'
import { AuditPanel } from './AuditPanel.tsx'
import { Diagnostics, GateList } from './Parts.tsx'
import type { ContextAction } from './signals.ts'

const WIDTH = 660
const ACCENT = 'rgba(129,140,248,0.52)'
/**
 * Panel type and title key per action. 'none' has no row, so the handler must return before the
 * lookup.
 */
const PANELS = {
  'memory-review': ['ci-memory-review', 'admin.contextIntelligence.memoryPanelTitle'],
  'audit-panel': ['ci-audit', 'admin.contextIntelligence.auditPanelTitle'],
  diagnostics: ['ci-diagnostics', 'admin.contextIntelligence.diagnosticsPanelTitle'],
  gates: ['ci-gates', 'admin.contextIntelligence.gatePanelTitle'],
} as const

/** Opens what a signal, a figure or a button leads to. */
export function useContextActions() {
  const t = useText()
  const { pushPanel } = usePanelStack()
  return (action: ContextAction) => {
    if (action === 'none') return
    const [type, title] = PANELS[action]
    // The type doubles as id. The last workspace is read at the click, not at render, and travels
    // only with the memory panel; spreading nothing still leaves an empty object.
    pushPanel({
      type,
      id: type,
      title: t(title),
      accent: ACCENT,
      replaceExistingType: true,
      ...(action === 'memory-review' && { data: { ...readLastOrgWorkspace() } }),
    })
  }
}

function MemoryOfLastWorkspace({ orgSlug, wsSlug }: Partial<WorkspacePair>) {
  const t = useText()
  // Entry data is only cast, not checked, so either slug may be absent; the review panel is
  // mounted only with both.
  if (!orgSlug || !wsSlug) return <PaneEmpty title={t('admin.contextIntelligence.memoryPanelNoWorkspace')} />
  return (
    // Its code is still on the way at first; the tab below must stay.
    <Suspense fallback={<PanelLoading />}>
      <MemoryReviewPanel orgSlug={orgSlug} wsSlug={wsSlug} mode="workspace" hidesTitle />
    </Suspense>
  )
}

interface Props {
  report: AdminContextIntelligence
  period: AdminPeriod
}

/** The panels of this tab. They last as long as it is shown: they speak of its period. */
export function ContextPanels({ report, period }: Props) {
  // Report and period come from the props rather than from the entry, so nothing of them is stored
  // on the stack.
  const render = (entry: PanelStackEntry, onClose: () => void) => {
    switch (entry.type) {
      case 'ci-memory-review':
        return <MemoryOfLastWorkspace {...(entry.data as Partial<WorkspacePair>)} />
      case 'ci-audit':
        return <AuditPanel period={period} />
      case 'ci-diagnostics':
        return <Diagnostics report={report} />
      case 'ci-gates':
        return <GateList gates={report.gates} />
      default:
        return <RegisteredPanel entry={entry} onClose={onClose} />
    }
  }
  return <StackedPanelHost width={WIDTH} renderContent={render} />
}
