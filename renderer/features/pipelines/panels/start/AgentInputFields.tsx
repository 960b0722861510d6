/*
 * Edits how a workflow input of type `agent` arrives at its suggestion, and which agent that is if
 * the workflow names one. The component holds no state: it draws `input` and reports changed
 * fields through `onChange`.
 */
import { Bot } from 'lucide-react'
import type { WorkflowInput } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import type { PanelAgent } from '../host.ts'

type AgentInput = Extract<WorkflowInput, { type: 'agent' }>

/**
 * `satisfies` makes a new source without a text fail to compile, while `as const` keeps the exact
 * text keys that `t` needs. The key order is the order of the options.
 */
export const SOURCES = {
  manual: 'pipelines.start.sourceManual',
  assigned_agent: 'pipelines.start.sourceAssigned',
  workflow_default: 'pipelines.start.sourceDefault',
} as const satisfies Record<AgentInput['source'], string>

interface Props {
  input: AgentInput
  agents: readonly PanelAgent[]
  /**
   * Gets just the changed fields, so the caller has to merge them into the input.
   */
  onChange(fields: Partial<AgentInput>): void
}

/** Whom the start proposes. */
export function AgentInputFields({ input, agents, onChange }: Props) {
  const t = useText()
  const { source, defaultAgentId } = input
  // Leaving `workflow_default` sends `defaultAgentId` as `undefined`, so no agent stays behind
  // that the form no longer shows. The agent list becomes searchable from nine agents on: with
  // eight, `agents.length > 8` is still false. An empty description is left out of the option
  // entirely.
  return (
    <>
      <ChoiceField
        label={t('pipelines.start.suggestionSource')}
        value={source}
        options={(Object.keys(SOURCES) as AgentInput['source'][]).map((value) => ({ value, label: t(SOURCES[value]) }))}
        onChange={(chosen) =>
          onChange({ source: chosen, defaultAgentId: chosen === 'workflow_default' ? defaultAgentId : undefined })
        }
      />
      {source === 'workflow_default' && (
        <ChoiceField
          label={t('pipelines.start.defaultAgent')}
          placeholder={t('pipelines.start.chooseDefaultAgent')}
          searchable={agents.length > 8}
          value={defaultAgentId}
          options={agents.map(({ id, name, description }) => ({
            value: id,
            label: name,
            icon: <Bot aria-hidden />,
            ...(description && { description }),
          }))}
          onChange={(chosen) => onChange({ defaultAgentId: chosen })}
        />
      )}
    </>
  )
}
