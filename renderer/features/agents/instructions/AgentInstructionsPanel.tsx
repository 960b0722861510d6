/*
 * Loads an agent's record and its skills side by side and, once both are there, shows them under
 * three tabs. The outer component owns loading, absence and failure. The inner one is mounted only
 * with both values at hand, so the rules draft can start from a real agent. Rules and skills are
 * held above the tabs, which lets the import tab write into the same state that the other two tabs
 * show.
 */
import { Bot } from 'lucide-react'
import { Activity, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { useAgentRecord, type AgentRecord } from '../agent-record.ts'
import { ImportTab } from '../import/ImportTab.tsx'
import { useAgentSkills, useRules, type AgentSkills, type SkillsOfAgent } from './agent-instructions.ts'
import { cleanRules } from './rules.ts'
import { RulesTab } from './RulesTab.tsx'
import { SkillsTab } from './SkillsTab.tsx'

interface Props {
  agentId: string
  orgSlug: string
  wsSlug: string
}

interface ContentProps extends Props {
  agent: Agent
  record: AgentRecord
  skills: AgentSkills
  skillsOfAgent: SkillsOfAgent
}

/**
 * Given to both the tab strip and the panel below it, so the two must go on using the same id.
 */
const TABS = 'agent-instructions-tab'

function Instructions({ agent, record, skills, skillsOfAgent, orgSlug, wsSlug }: ContentProps) {
  const t = useText()
  const [tab, setTab] = useState<'rules' | 'skills' | 'import'>('rules')
  const rules = useRules(agent, record)
  // Blank rules are left out of the count: 'a', an empty one and '  ' count as 1. The literal ids
  // must match the keys of the views below.
  const tabs = [
    { id: 'rules', label: t('agent.section.rules'), count: cleanRules(rules.rules).length },
    { id: 'skills', label: t('agent.section.skills'), count: skills.assigned.size },
    { id: 'import', label: t('agent.instructions.import.tab') },
  ] as const
  const views = {
    rules: <RulesTab rules={rules} />,
    skills: <SkillsTab skills={skills} hold={skillsOfAgent} mayEdit={rules.mayEdit} />,
    import: <ImportTab orgSlug={orgSlug} wsSlug={wsSlug} rules={rules} skills={skills} skillsOfAgent={skillsOfAgent} />,
  }
  return (
    <div className="flex h-full min-h-0 flex-col">
      <PanelHeader title={t('agent.instructions.title')}>
        <AutosaveStatus state={rules.state} errorMessage={rules.error} onRetry={rules.retry} />
      </PanelHeader>
      <p className="px-5 pt-3 text-muted">{t('agent.instructions.description')}</p>
      <Tabs
        className="px-5"
        label={t('agent.instructions.title')}
        tabs={tabs}
        current={tab}
        onChange={setTab}
        panelId={TABS}
      />
      <TabPanel id={TABS} current={tab} className="flex min-h-0 flex-1 flex-col">
        {tabs.map(({ id }) => (
          // What was looked for, read or chosen in a tab is still there when it is shown again.
          <Activity key={id} mode={id === tab ? 'visible' : 'hidden'}>
            {views[id]}
          </Activity>
        ))}
      </TabPanel>
    </div>
  )
}

/** What an agent is told to do: its rules, its skills, and both from a repository. */
export function AgentInstructionsPanel(props: Props) {
  const { agentId, orgSlug, wsSlug } = props
  const t = useText()
  const record = useAgentRecord(orgSlug, wsSlug, agentId)
  const skillsOfAgent = useAgentSkills(orgSlug, wsSlug, agentId)
  const { agent } = record
  const { skills } = skillsOfAgent
  // Data wins over an error: if a later reload fails while both values are still held, the tabs
  // and any draft in them stay. The key names the agent in full, so another agent mounts afresh
  // instead of inheriting the draft and the chosen tab.
  if (agent && skills)
    return (
      <Instructions
        key={`${orgSlug}/${wsSlug}/${agentId}`}
        {...props}
        agent={agent}
        record={record}
        skills={skills}
        skillsOfAgent={skillsOfAgent}
      />
    )
  // One error is enough to end the loading state, even if the other request is still under way.
  const isLoading = (record.isLoading || skillsOfAgent.isLoading) && !record.error && !skillsOfAgent.error
  // A missing agent is told apart first, since trying again is offered only for failures. The
  // retry reloads both sources and waits for both, even if one rejects.
  return (
    <>
      <PanelHeader title={t('agent.instructions.title')} />
      {record.isMissing ? (
        <PaneEmpty icon={<Bot aria-hidden />} title={t('agent.error.notFound')} />
      ) : isLoading ? (
        <PaneLoading />
      ) : (
        <PaneFailed
          description={record.error || safeErrorMessage(skillsOfAgent.error, t('agent.instructions.loadError'))}
          onRetry={() => Promise.allSettled([record.reload(), skillsOfAgent.reload()])}
        />
      )}
    </>
  )
}
