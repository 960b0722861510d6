import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { getAgentStats } from '../../../api/agents.ts'
import type { Team } from '../../../api/teams.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { useAgentRecord } from '../agent-record.ts'
import MemoryReviewPanel from '../memory/MemoryReviewPanel.tsx'
import { AgentConfigTab } from './AgentConfigTab.tsx'
import { AgentHead } from './AgentHead.tsx'
import { AgentHistoryTab } from './AgentHistoryTab.tsx'
import { AgentOverviewTab } from './AgentOverviewTab.tsx'

export interface AgentDetailPanelProps {
  /** Of its configuration. */
  agentId: string
  orgSlug: string
  wsSlug: string
  /** Those of the workspace, where its membership is to be seen. */
  teams?: readonly Team[]
  onTeamsUpdated?: () => void
}

const TABS = ['overview', 'memory', 'config', 'history'] as const
const PANEL = 'agent-detail-tab'

function AgentDetail({ agentId, orgSlug, wsSlug, ...host }: AgentDetailPanelProps) {
  const t = useText()
  const { user } = useAuth()
  const { can } = usePermissions()
  const [tab, setTab] = useState<(typeof TABS)[number]>('overview')
  const place = { agentId, orgSlug, wsSlug }
  const record = useAgentRecord(orgSlug, wsSlug, agentId)
  const stats = useQuery({
    queryKey: ['agent-stats', orgSlug, wsSlug, agentId],
    queryFn: () => getAgentStats(orgSlug, wsSlug, agentId),
  })
  const { agent } = record
  const isMaker = agent !== undefined && agent.createdById === user?.id
  return (
    <div className="grid gap-4">
      {agent && <AgentHead agent={agent} record={record} />}
      <Tabs
        className="px-0"
        label={agent?.name ?? t('team.detail.tabs.label')}
        tabs={TABS.map((id) => ({ id, label: t(`team.detail.tabs.${id}`) }))}
        current={tab}
        onChange={setTab}
        panelId={PANEL}
      />
      <TabPanel id={PANEL} current={tab}>
        {tab === 'overview' && (
          <AgentOverviewTab
            {...place}
            {...host}
            agent={agent}
            stats={stats.data}
            isLoading={stats.isPending}
            error={stats.error ? safeErrorMessage(stats.error, t('common.loadingError')) : ''}
            onRetry={() => Promise.allSettled([stats.refetch(), record.reload()])}
            onShowAll={() => setTab('history')}
          />
        )}
        {tab === 'memory' && (
          <MemoryReviewPanel
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            agentConfigId={agentId}
            mode="agent"
            canConsolidate={can('workspace.manage_settings') || isMaker}
          />
        )}
        {tab === 'config' && <AgentConfigTab {...place} record={record} />}
        {tab === 'history' && <AgentHistoryTab {...place} />}
      </TabPanel>
    </div>
  )
}

/** One agent over the screen that it was opened from. It needs a panel stack around it. */
export default function AgentDetailPanel(props: AgentDetailPanelProps) {
  return <AgentDetail key={`${props.orgSlug}/${props.wsSlug}/${props.agentId}`} {...props} />
}
