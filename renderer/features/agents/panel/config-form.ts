import type { Agent, AgentChanges } from '../../../api/agents.ts'
import {
  buildLocalRunnerChanges,
  executionModeOf,
  readLocalRunner,
  type AgentFormState,
  type LocalRunnerFields,
} from '../form/form-state.ts'

/** What the panel lets people set of an agent. */
export interface AgentConfig
  extends LocalRunnerFields, Pick<AgentFormState, 'autonomyMode' | 'executionMode' | 'chatReadScope'> {
  /** Looks for work by itself; only agents in the cloud do. */
  pollingEnabled: boolean
  autoPublishMemories: boolean
}

export const configOf = (agent: Agent): AgentConfig => ({
  autonomyMode: agent.autonomyMode ?? 'supervised',
  executionMode: executionModeOf(agent),
  ...readLocalRunner(agent),
  pollingEnabled: agent.pollingEnabled ?? false,
  autoPublishMemories: agent.autoPublishMemories ?? false,
  chatReadScope: agent.chatReadScope ?? 'channels',
})

export function configChanges(form: AgentConfig, newest: Pick<Agent, 'localRunner'>): AgentChanges {
  const { autonomyMode, executionMode, chatReadScope, pollingEnabled, autoPublishMemories } = form
  return {
    autonomyMode,
    executionMode,
    mcpOnly: executionMode === 'external_mcp',
    ...(executionMode === 'local_desktop' && buildLocalRunnerChanges(form, newest)),
    pollingEnabled: executionMode === 'cloud' && pollingEnabled,
    autoPublishMemories,
    chatReadScope,
  }
}
