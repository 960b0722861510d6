/*
 * Puts the tool access parts on one page to try them out: a tab for each fixed context shows the
 * policy picker, and a tab for each agent shows its summary card. Picker plays the part of the
 * form around the policy picker and holds the selection in local state. The agents come from a
 * query, whose cached list is patched when a card reports a changed agent.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { listAgents, type Agent } from '../../api/agents.ts'
import { usePermissions } from '../../contexts/permissions.ts'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { Badge } from '../../ui/Badge.tsx'
import { PaneLoading } from '../../ui/layout/PaneState.tsx'
import { Segments } from '../../ui/layout/Segments.tsx'
import { Surface } from '../../ui/Surface.tsx'
import { createSafeToolAccessPolicy } from '../../../shared/tool-access/policy.ts'
import { applySimpleAccessPreset } from '../../../shared/tool-access/presets.ts'
import type { ToolAccessContext, ToolAccessSelection } from './logic/types.ts'
import ToolAccessPolicyPicker from './ToolAccessPolicyPicker.tsx'
import ToolAccessSummaryCard from './ToolAccessSummaryCard.tsx'

/**
 * Pairs of tab id and picker context. SamplePage starts on 'cloud', so that id has to be the same
 * here and there.
 */
const CONTEXTS: [string, ToolAccessContext][] = [
  ['cloud', { includeLocalTools: false, label: 'Cloud' }],
  ['codex', { provider: 'codex', includeLocalTools: true, label: 'Codex' }],
]

function Picker({ context, place }: { context: ToolAccessContext; place: { orgSlug: string; wsSlug: string } }) {
  const { can } = usePermissions()
  // Starts with neither a profile nor a policy; onReady fills in a policy once the tools are
  // loaded.
  const [value, setValue] = useState<ToolAccessSelection>({ profileId: null, policy: null })
  const [issue, setIssue] = useState<string | null>(null)
  return (
    <Surface className="p-4">
      <ToolAccessPolicyPicker
        {...place}
        canManage={can('workspace.manage_members')}
        context={context}
        value={value}
        onChange={setValue}
        onReady={(_safe, catalog) => {
          const policy = applySimpleAccessPreset(createSafeToolAccessPolicy(catalog), catalog, 'supervised')
          // onReady runs after each load, so a reload must not undo a choice. With profileId 'p'
          // and policy null the test gives 'p' and the selection stays; the preset goes in only
          // while both are null. The updater form reads the selection as it is then, not as it was
          // at the render.
          setValue((last) => ((last.policy ?? last.profileId) ? last : { profileId: null, policy }))
        }}
        onBlockingIssueChange={setIssue}
      />
      {issue && <Badge variant="warning">{issue}</Badge>}
    </Surface>
  )
}

/** For development: the parts that this feature lends, on every agent of the workspace. */
export default function SamplePage() {
  const place = useWorkspaceSlugs()
  const { can } = usePermissions()
  const queries = useQueryClient()
  const [current, setCurrent] = useState('cloud')
  // Shared by the query and by replace below. If the two differed, a changed agent would be
  // written to an entry that the page doesn't show.
  const key = ['tool-access-sample', place.orgSlug, place.wsSlug]
  const { data } = useQuery({ queryKey: key, queryFn: () => listAgents(place.orgSlug, place.wsSlug) })
  // Stands below the hooks, since React needs the same hooks to run on each render.
  if (!data) return <PaneLoading />
  // Swaps one agent by its id without asking the server. If nothing is cached the updater returns
  // undefined, which leaves the cache as it is.
  const replace = (agent: Agent) =>
    queries.setQueryData<Agent[]>(key, (agents) => agents?.map((one) => (one.id === agent.id ? agent : one)))
  const tabs = [...CONTEXTS.map(([id]) => ({ id, label: id })), ...data.map(({ id, name }) => ({ id, label: name }))]
  // For 'codex' this finds a context and the next line finds no agent; for an agent's id it is the
  // other way round. That decides which part is drawn, and its key, the tab's id, gives each tab
  // fresh state.
  const context = CONTEXTS.find(([id]) => id === current)?.[1]
  const agent = data.find(({ id }) => id === current)
  return (
    <div className="relative h-full overflow-y-auto">
      <div className="mx-auto grid max-w-4xl gap-4 p-4">
        <h1 className="text-base font-semibold">Tool access</h1>
        <Segments label="Sample" tabs={tabs} current={current} onChange={setCurrent} />
        <h2 className="sr-only">{agent?.name ?? current}</h2>
        {context && <Picker key={current} context={context} place={place} />}
        {agent && (
          <ToolAccessSummaryCard
            key={current}
            {...place}
            agent={agent}
            canManage={can('workspace.manage_members')}
            onAgentUpdated={replace}
            compact
          />
        )}
      </div>
    </div>
  )
}
