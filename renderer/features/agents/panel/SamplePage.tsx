import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { listAgents, type Agent } from '../../../api/agents.ts'
import { getPilotageDashboard, launchPilotageMissionAgent } from '../../../api/pilotage.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { phrase } from '../../../core/names.ts'
import { PanelHost } from '../../../shell/panels/PanelHost.tsx'
import { Button } from '../../../ui/Button.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { agentsKey } from '../agent-record.ts'
import { executionModeOf } from '../form/form-state.ts'
import LaunchAgentModal from '../launch/LaunchAgentModal.tsx'
import { useAgentRuns } from '../runs/agent-runs.ts'
import { AgentRunsTab } from '../runs/AgentRunsTab.tsx'
import { NewRunButton } from '../runs/NewRunButton.tsx'

type Place = ReturnType<typeof useWorkspaceSlugs>

function Runs({ agent, orgSlug, wsSlug }: Place & { agent: Agent }) {
  const work = useAgentRuns(orgSlug, wsSlug, agent, true)
  return (
    <section className="grid gap-3" aria-label={phrase('Runs of ', agent.name)}>
      <div className="flex justify-end">
        <NewRunButton orgSlug={orgSlug} wsSlug={wsSlug} agent={agent} onLaunch={work.launch} />
      </div>
      <AgentRunsTab orgSlug={orgSlug} wsSlug={wsSlug} executionMode={executionModeOf(agent)} work={work} />
    </section>
  )
}

function Launch({ orgSlug, wsSlug }: Place) {
  const [isOpen, setOpen] = useState(false)
  const queryKey = ['agents-sample', orgSlug, wsSlug]
  const { data } = useQuery({ queryKey, queryFn: () => getPilotageDashboard(orgSlug, wsSlug) })
  const mission = data?.missions[0]
  if (!mission) return null
  return (
    <>
      <Button variant="secondary" onClick={() => setOpen(true)}>
        Launch
      </Button>
      <LaunchAgentModal
        open={isOpen}
        onClose={() => setOpen(false)}
        agents={data.agents}
        missionObjective={mission.objective}
        onLaunch={(agentUserId, objective) =>
          launchPilotageMissionAgent(orgSlug, wsSlug, mission.id, { agentUserId, objective })
        }
      />
    </>
  )
}

function Sample({ orgSlug, wsSlug }: Place) {
  const { pushPanel } = usePanelStack()
  const [current, setCurrent] = useState('')
  const agents = useQuery({ queryKey: agentsKey(orgSlug, wsSlug), queryFn: () => listAgents(orgSlug, wsSlug) })
  if (!agents.data) return <PaneLoading />
  const agent = agents.data.find(({ id }) => id === current) ?? agents.data[0]
  if (!agent) return null
  return (
    <div className="relative h-full overflow-y-auto">
      <div className="mx-auto grid max-w-4xl gap-4 p-4">
        <h1 className="text-base font-semibold">Agents</h1>
        <Segments
          label="Agent"
          tabs={agents.data.map(({ id, name }) => ({ id, label: name }))}
          current={agent.id}
          onChange={setCurrent}
        />
        <div className="flex gap-2">
          <Button variant="secondary" onClick={() => pushPanel({ type: 'agent-detail', id: agent.id })}>
            Panel
          </Button>
          <Button variant="secondary" onClick={() => pushPanel({ type: 'memory-inbox', id: 'memory' })}>
            Memory
          </Button>
          <Launch orgSlug={orgSlug} wsSlug={wsSlug} />
        </div>
        <Runs key={agent.id} agent={agent} orgSlug={orgSlug} wsSlug={wsSlug} />
      </div>
    </div>
  )
}

/** For development: the panels of agents, which other features open. */
export default function SamplePage() {
  const place = useWorkspaceSlugs()
  return (
    <PanelHost parameter="panels">
      <Sample {...place} />
    </PanelHost>
  )
}
