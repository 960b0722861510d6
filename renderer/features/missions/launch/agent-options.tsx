/*
 * Turns the agents of a workflow preview into entries for a select field, for choosing an agent as
 * well as for replacing one. Unavailable agents stay in the list, disabled and with the reason as
 * their description.
 */
import type { WorkflowResolutionPreview } from '../../../api/pipelines.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { SelectOption } from '../../../ui/select/options.ts'

type Agent = WorkflowResolutionPreview['agents'][number]

const REASONS: Record<string, TextKey> = {
  inactive: 'pipelines.launch.agentInactive',
  disabled: 'pipelines.launch.agentDisabled',
  execution_target_unavailable: 'pipelines.launch.executionTargetUnavailable',
}

/**
 * A known code beats the reason sent along: `disabled` gives its own text, while an unlisted code
 * with the reason `Offline` shows `Offline`. An empty reason falls through to the general text.
 */
function describeAgent({ state, reasonCode = '', reason }: Agent, t: Translate) {
  if (state === 'busy') return t('pipelines.launch.agentBusy')
  if (state === 'available') return t('pipelines.launch.agentAvailable')
  const key = REASONS[reasonCode]
  return key ? t(key) : reason || t('pipelines.launch.agentUnavailable')
}

/**
 * A busy agent can still be chosen; only `unavailable` disables the entry.
 */
export const agentOptions = (agents: readonly Agent[], t: Translate): SelectOption[] =>
  agents.map((agent) => ({
    value: agent.id,
    label: agent.name,
    description: describeAgent(agent, t),
    icon: <UserAvatar isAgent size="sm" />,
    disabled: agent.state === 'unavailable',
  }))
