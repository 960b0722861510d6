/*
 * Lays out the editor of one agent in two columns: the settings cards, with the actions for those
 * who may edit, beside the tabs for tools and runs. The form and the runs are both held here and
 * passed down, so the cards and the configuration tab edit the same form, and what was typed
 * survives a change of tab. The save status reads that form too and floats above both columns.
 */
import { ArrowLeft, History, SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import type { Agent } from '../../../api/agents.ts'
import type { AiProviderProfile } from '../../../api/ai-config.ts'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import type { AgentRecord } from '../agent-record.ts'
import { useAgentRuns } from '../runs/agent-runs.ts'
import { AgentRunsTab } from '../runs/AgentRunsTab.tsx'
import { NewRunButton } from '../runs/NewRunButton.tsx'
import { ActionsCard } from './ActionsCard.tsx'
import { useAgentForm } from './agent-form.ts'
import { ConfigurationTab } from './ConfigurationTab.tsx'
import { SaveStatus } from './SaveStatus.tsx'
import { AiCard, IdentityCard, RoleCard } from './SettingsCards.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  record: AgentRecord
  roles: WorkspaceRole[]
  profiles: AiProviderProfile[]
  /** The address of the list. */
  back: string
}

/**
 * Given to both `Tabs` and `TabPanel`, which have to agree on it to belong together.
 */
const TABS = 'agent-page-tab'

/** Who the agent is and how it works at the left; what it may use and what it did at the right. */
export function AgentEditor({ agent, record, roles, profiles, back, ...place }: Props) {
  const t = useText()
  const { can } = usePermissions()
  // One permission decides whether the fields are enabled, whether the form may save, and whether
  // the actions and the save status appear at all.
  const canEdit = can('workspace.manage_members')
  const [tab, setTab] = useState<'tools' | 'runs'>('tools')
  const settings = useAgentForm(agent, record, canEdit)
  // Called on either tab, because the badge on the runs tab needs `pendingCount` while the tools
  // are open. The last argument tells the hook whether the runs are in view.
  const runs = useAgentRuns(place.orgSlug, place.wsSlug, agent, tab === 'runs')
  const { form } = settings
  // The props that the cards and the configuration tab have in common.
  const parts = { ...place, agent, settings, canEdit }
  // With nothing pending this is `false`, and spreading `false` below adds no `count` to the tab.
  // With 3 pending, the badge shows 3.
  const waiting = runs.pendingCount > 0 && (
    <span className="grid h-4 min-w-4 animate-pulse-briefly place-items-center rounded-full bg-ai px-1 text-2xs font-semibold text-white">
      {runs.pendingCount}
    </span>
  )
  // The execution mode comes from the form and not from `agent`, so a switch to 'cloud' takes
  // effect here before it is saved. The launch button needs three things at once: the runs tab,
  // the cloud mode and the right to configure AI.
  return (
    <div className="@container relative h-full">
      <div className="relative h-full overflow-y-auto @3xl:grid @3xl:grid-cols-[21rem_minmax(0,1fr)] @5xl:grid-cols-[25rem_minmax(0,1fr)] @3xl:overflow-visible">
        <div className="relative min-h-0 p-4 @3xl:overflow-y-auto @3xl:pr-2">
          <Link
            to={back}
            className="-ml-1.5 inline-flex h-8 items-center gap-2 rounded-md px-1.5 font-medium text-muted transition hover:bg-hover hover:text-ink"
          >
            <ArrowLeft size={14} aria-hidden />
            {t('agent.action.backToAgents')}
          </Link>
          <div className="mt-2 grid gap-3">
            <IdentityCard {...parts} />
            <RoleCard {...parts} roles={roles} />
            <AiCard {...parts} profiles={profiles} />
            {canEdit && <ActionsCard {...place} agent={agent} record={record} back={back} />}
          </div>
        </div>
        <div className="relative flex min-h-0 flex-col p-4 pt-2 pb-16 @3xl:overflow-y-auto @3xl:pl-2">
          <Tabs
            className="px-0"
            label={t('agent.tab.label')}
            tabs={[
              { id: 'tools', label: t('agent.tab.configuration'), icon: <SlidersHorizontal aria-hidden /> },
              {
                id: 'runs',
                label: t('agent.tab.runs'),
                icon: <History aria-hidden />,
                ...(waiting && { count: waiting }),
              },
            ]}
            current={tab}
            onChange={setTab}
            panelId={TABS}
            end={
              tab === 'runs' &&
              form.executionMode === 'cloud' &&
              can('ai.configure') && <NewRunButton {...place} agent={agent} onLaunch={runs.launch} />
            }
          />
          <TabPanel id={TABS} current={tab} className="pt-3">
            {tab === 'tools' ? (
              <ConfigurationTab {...parts} record={record} />
            ) : (
              <AgentRunsTab {...place} executionMode={form.executionMode} work={runs} />
            )}
          </TabPanel>
        </div>
      </div>
      {canEdit && <SaveStatus settings={settings} />}
    </div>
  )
}
