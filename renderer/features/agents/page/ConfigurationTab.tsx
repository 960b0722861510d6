/*
 * Shows the tools an agent may use above its rules and skills. The two halves save by different
 * ways: rules and skills go through the page's form, while the tool cards write straight to the
 * record through `saveAgent`.
 */
import { Suspense } from 'react'
import type { Agent, AgentChanges } from '../../../api/agents.ts'
import { Surface } from '../../../ui/Surface.tsx'
import { OwnToolsNotice, ToolAccessSummaryCard } from '../../tool-access/public.ts'
import type { AgentRecord } from '../agent-record.ts'
import { EntryList } from '../form/EntryList.tsx'
import type { AgentForm } from './agent-form.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  record: AgentRecord
  settings: AgentForm
  canEdit: boolean
}

/** What an agent may use, and what it has to follow. */
export function ConfigurationTab({ orgSlug, wsSlug, agent, record, settings, canEdit }: Props) {
  const { form, change } = settings
  // Reads the record before changing it, so that `changesOf` is meant to work from the newest
  // agent and not from the one on screen. If the read rejects, no change is made.
  const saveAgent = async (changesOf: (newest: Agent) => AgentChanges) => {
    await record.read()
    return record.change(changesOf)
  }
  const tools = { orgSlug, wsSlug, agent, canManage: canEdit, saveAgent }
  return (
    <div className="@container grid gap-3">
      <Suspense>
        <OwnToolsNotice {...tools} />
        <ToolAccessSummaryCard {...tools} compact />
      </Suspense>
      <div className="grid items-start gap-3 @2xl:grid-cols-2">
        <Surface className="px-4 pt-2 pb-4">
          <EntryList kind="rules" entries={form.rules} canEdit={canEdit} onChange={(rules) => change({ rules })} />
        </Surface>
        <Surface className="px-4 pt-2 pb-4">
          <EntryList kind="skills" entries={form.skills} canEdit={canEdit} onChange={(skills) => change({ skills })} />
        </Surface>
      </div>
    </div>
  )
}
