import { useSessionDraft } from './useSessionDraft.ts'

function read<Form>(stored: string): Partial<Form> {
  try {
    return JSON.parse(stored || '{}') as Partial<Form>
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
  const changes = read<Form>(stored)
  return {
    form: { ...original, ...changes },
    change: (more: Partial<Form>) => store(JSON.stringify({ ...changes, ...more })),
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
