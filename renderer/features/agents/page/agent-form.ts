import { useRef, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { useFormAutosave } from '../../../ui/useFormAutosave.ts'
import type { AgentRecord } from '../agent-record.ts'
import {
  agentToFormState,
  buildAgentUpdatePayload,
  validateAgentForm,
  withNewest,
  type AgentFormState,
} from '../form/form-state.ts'

/** The agent's settings as somebody edits them. They save themselves, until the agent is gone. */
export function useAgentForm(agent: Agent, record: AgentRecord, canEdit: boolean) {
  const [form, setForm] = useState(() => agentToFormState(agent))
  /** What the form was last filled from. */
  const [seen, setSeen] = useState(form)
  const isGone = useRef(false)
  const problem = validateAgentForm(form)
  const draftKey = JSON.stringify(buildAgentUpdatePayload(form, agent))
  const serverKey = JSON.stringify(buildAgentUpdatePayload(agentToFormState(agent), agent))
  const { state, error, retry } = useFormAutosave({
    draftKey,
    serverKey,
    canSave: canEdit && problem === null,
    async save() {
      if (isGone.current) return
      // A form may wait long for a model, while somebody writes a rule elsewhere.
      await record.change((newest = agent) =>
        buildAgentUpdatePayload(withNewest(form, seen, agentToFormState(newest)), newest),
      )
    },
    onServerChange() {
      setForm(agentToFormState(agent))
      setSeen(agentToFormState(agent))
    },
  })
  return {
    form,
    /** Several changes may come in one go. */
    change: (changes: Partial<AgentFormState>) => setForm((before) => ({ ...before, ...changes })),
    problem,
    /** A name that is missing keeps everything waiting, and so does not look saved. */
    state: state === 'idle' && problem === 'name' && draftKey !== serverKey ? ('pending' as const) : state,
    error,
    retry,
    /** It was archived: nothing is saved any more. */
    forget: () => {
      isGone.current = true
    },
  }
}
export type AgentForm = ReturnType<typeof useAgentForm>
