import { useSessionDraft } from './useSessionDraft.ts'

/** Beside the changed fields stands what they were before. No form has a field of this name. */
type Stored<Form> = Partial<Form> & { $before?: Partial<Form> }

function read<Form>(stored: string): Stored<Form> {
  try {
    return JSON.parse(stored || '{}') as Stored<Form>
  } catch {
    return {}
  }
}

/**
 * The fields of a form that is sent with a button. They outlive a reload, and a form that is left while it sends, until
 * the cloud has them or somebody gives them up. `key` names the form and its record in the whole program; secrets stand
 * elsewhere.
 */
export function useFormDraft<Form extends object>(key: string, original: Form) {
  const [stored, store, taken] = useSessionDraft(key)
  const { $before, ...changes } = read<Form>(stored)
  return {
    form: { ...original, ...changes },
    /** The record on which the changes rest, for `mergeRecord`: somebody else may have changed it since. */
    begun: { ...original, ...$before },
    change(more: Partial<Form>) {
      const untouched = Object.fromEntries(Object.keys(more).map((name) => [name, original[name as keyof Form]]))
      store(JSON.stringify({ ...changes, ...more, $before: { ...untouched, ...$before } }))
    },
    /**
     * The cloud has what stands here now; what is typed from now on stays. It belongs into the sending itself: whoever
     * leaves meanwhile would find the words again, and send them twice.
     */
    taken: () => taken(stored),
    forget: () => store(''),
    /** For whoever leaves the form. What is on its way may still fail, and stays. */
    giveUp(isSending: boolean) {
      if (!isSending) store('')
    },
  }
}
