import { useRef, useState } from 'react'
import type { Agent, AgentChanges } from '../../../api/agents.ts'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import type { AgentRecord } from '../agent-record.ts'
import { isOvertaken, withNewest, withoutGuesses } from './form-state.ts'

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
  /** The content that the cloud had last: only what differs from it was changed here. */
  const seen = useRef(stored)
  const keyOf = (content: Form) => JSON.stringify(changesOf(content, agent))
  const draftKey = keyOf(form)
  const serverKey = keyOf(stored)
  const { state, error, retry } = useFormAutosave({
    draftKey,
    serverKey,
    canSave: canSave(form),
    async save(isSure) {
      // Somebody else may have added to the same list since, or written the same text: theirs stay.
      await record.reload()
      // A form may wait long for a model, while somebody writes a rule elsewhere.
      await record.change((newest) => {
        const shown = read(newest)
        if (!isSure && isOvertaken(form, seen.current, shown)) throw new OvertakenError()
        return withoutGuesses(
          changesOf(withNewest(form, seen.current, shown), newest),
          changesOf(shown, newest),
          newest,
        )
      })
      seen.current = form
    },
    onServerChange() {
      setForm(stored)
      seen.current = stored
    },
    ...(delay && { delay }),
    keep: {
      name: `${name}:${agent.id}`,
      draft: form,
      base: () => seen.current,
      restore(left, base) {
        setForm(left)
        if (base) seen.current = base
      },
    },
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
