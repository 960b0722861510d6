/*
 * Puts an agent's live status event into words. The tool's name is looked up first with
 * toolNameOf, and agentStatusText then takes it as a finished string next to the phase and the
 * agent's name.
 */
import type { Agent, AgentTool } from '../../../api/agents.ts'
import { text, textFor } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import type { AgentStatusEvent } from '../data/live.ts'

const PHASES: Record<string, TextKey> = {
  planning: 'appChat.agentStatusPlanning',
  tool: 'appChat.agentStatusTool',
  using_tool: 'appChat.agentStatusTool',
  reviewing: 'appChat.agentStatusReviewing',
  waiting_confirmation: 'appChat.agentStatusWaitingConfirmation',
  idle: 'appChat.agentStatusIdle',
  replying: 'appChat.agentStatusReplying',
  done: 'appChat.agentStatusDone',
  error: 'appChat.agentStatusError',
}

/** What the tool in use is called: in the reader's language, else as the workspace names it, else by its id. */
export function toolNameOf(toolId: string, agent: Agent | undefined, tools: readonly AgentTool[]): string {
  // An agent with no tool list, or an empty one, matches every tool. A listed id such as
  // files:read also matches a tool whose id is files_read.
  const mayUse = (tool: AgentTool) =>
    !agent?.tools?.length || agent.tools.some((id) => id === tool.id || id.replaceAll(':', '_') === tool.id)
  const known = agent?.mcpOnly ? undefined : tools.find((tool) => tool.id === toolId && mayUse(tool))
  return textFor(`team.create.toolLabels.${toolId}`, '') || known?.name || getToolDisplayName(toolId)
}

/**
 * A phase that PHASES lacks reads as thinking.
 */
export const agentStatusText = ({ phase, agentName }: AgentStatusEvent, tool: string) =>
  text(PHASES[phase] ?? 'appChat.agentStatusThinking', { name: agentName, tool })
