import type { Agent, AgentChanges } from '../../../api/agents.ts'

const LONGEST_SLUG = 60

const withoutLastHyphens = (slug: string) => slug.replace(/-+$/, '')

/** A name that no other agent has: the time makes it so. */
export function duplicateAgentSlug(slug: string, now = Date.now()): string {
  const suffix = `copy-${now.toString(36)}`
  const base = withoutLastHyphens(slug || 'agent').slice(0, Math.max(1, LONGEST_SLUG - suffix.length - 1))
  return `${withoutLastHyphens(base)}-${suffix}`
}

function runnerOf({ executionMode, localRunner }: Agent): AgentChanges {
  if (executionMode !== 'local_desktop' || !localRunner) return {}
  const { provider, model, options, targetMode, hostId } = localRunner
  return {
    localRunnerProvider: provider,
    ...(model && { localRunnerModel: model }),
    ...(options && { localRunnerOptions: options }),
    ...(targetMode && { localRunnerTargetMode: targetMode }),
    ...(hostId && { localRunnerHostId: hostId }),
  }
}

function toolsOf({ toolAccessProfileId, toolAccessPolicy, tools }: Agent): AgentChanges {
  if (toolAccessProfileId) return { toolAccessProfileId }
  if (toolAccessPolicy) return { toolAccessPolicy }
  return tools ? { tools } : {}
}

/** What a copy of an agent is made of. Its scope and approvals follow once it is there. */
export const copyOfAgent = (source: Agent, name: string): AgentChanges => ({
  name,
  slug: duplicateAgentSlug(source.slug),
  ...(source.description && { description: source.description }),
  ...(source.roleId && { roleId: source.roleId }),
  ...(source.aiProfileId && { aiProfileId: source.aiProfileId }),
  ...Object.fromEntries(
    (
      ['skills', 'rules', 'autonomyMode', 'aiProfileMode', 'executionMode', 'mcpOnly', 'pollingEnabled'] as const
    ).flatMap((field) => (source[field] === undefined ? [] : [[field, source[field]]])),
  ),
  ...runnerOf(source),
  ...toolsOf(source),
})

/** What only an agent that exists already can be given. */
export const restOfCopy = ({ scope, approvalPolicy, status }: Agent): AgentChanges => ({
  ...(scope && { scope }),
  ...(approvalPolicy && { approvalPolicy }),
  status: status === 'paused' ? 'paused' : 'active',
})
