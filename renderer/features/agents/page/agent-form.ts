/*
 * Binds the shared settings form to the agent page: it says how an agent is read into the form,
 * how edits become an update, and when saving is allowed, and it adds the current validation
 * problem.
 */
import type { Agent } from '../../../api/agents.ts'
import type { AgentRecord } from '../agent-record.ts'
import { agentToFormState, buildAgentUpdatePayload, validateAgentForm } from '../form/form-state.ts'
import { useSettingsForm } from '../form/settings-form.ts'

export function useAgentForm(agent: Agent, record: AgentRecord, canEdit: boolean) {
  const { isChanged, state, ...settings } = useSettingsForm(agent, record, {
    name: 'agent',
    read: agentToFormState,
    changesOf: buildAgentUpdatePayload,
    // Without the right to edit, or with any problem, nothing is sent.
    canSave: (form) => canEdit && validateAgentForm(form) === null,
  })
  const problem = validateAgentForm(settings.form)
  return {
    ...settings,
    problem,
    /** A name that is missing keeps everything waiting, and so does not look saved. */
    state: state === 'idle' && problem === 'name' && isChanged ? ('pending' as const) : state,
  }
}
export type AgentForm = ReturnType<typeof useAgentForm>
