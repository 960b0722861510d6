import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import type { PanelProps } from '../../../core/features.ts'
import { AgentInstructionsPanel } from './AgentInstructionsPanel.tsx'

type Data = Partial<Parameters<typeof AgentInstructionsPanel>[0]>

/** The panel `agent-instructions`, whose id is the agent's with an ending. */
export default function AgentInstructionsEntry({ id, data }: PanelProps<Data>) {
  const agentId = data?.agentId ?? id.replace(/-instructions$/, '')
  return <AgentInstructionsPanel {...useWorkspaceSlugs()} {...data} agentId={agentId} />
}
