import { useState } from 'react'
import type { Agent, AgentChanges } from '../../../api/agents.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import type { AgentRecord } from '../agent-record.ts'
import { withoutGuesses } from './form-state.ts'

interface Options<Form> {
  /** Of these settings among an agent's, under which this computer keeps what is not saved. */
  name: string
  read(agent: Agent): Form
  /** What is sent for a form. The same content always gives the same text, so that texts can be compared. */
  changesOf(form: Form, agent: Agent): AgentChanges
  canSave(form: Form): boolean
  delay?: number
}

/** Some of an agent's settings while somebody edits them. They save themselves. */
export function useSettingsForm<Form extends object>(agent: Agent, record: AgentRecord, options: Options<Form>) {
  const { name, read, changesOf, canSave, delay } = options
  const stored = read(agent)
  const [form, setForm] = useState(stored)
  const keyOf = (content: Form) => JSON.stringify(changesOf(content, agent))
  const draftKey = keyOf(form)
  const serverKey = keyOf(stored)
  const { state, error, retry } = useFormAutosave({
    draftKey,
    serverKey,
    canSave: canSave(form),
    async save(isSure, own) {
      // Somebody else may have added to the same list since, or written the same text: theirs stay.
      await record.read()
      // A form may wait long for a model, while somebody writes a rule elsewhere.
      await record.change((newest) => {
        const shown = read(newest)
        const merged = mergeRecord(form, own, shown, isSure)
        return withoutGuesses(changesOf(merged, newest), changesOf(shown, newest), newest)
      })
    },
    onServerChange: () => setForm(stored),
    ...(delay && { delay }),
    keep: { name: `${name}:${agent.id}`, draft: form, isMerged: true, restore: setForm },
  })
  return {
    form,
    /** Several changes may come in one go. */
    change: (changes: Partial<Form>) => setForm((before) => ({ ...before, ...changes })),
    isChanged: draftKey !== serverKey,
    state,
    error,
    retry,
  }
}
