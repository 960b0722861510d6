import { useAuth } from '../../contexts/auth.tsx'
import { useSessionDraft } from '../../ui/useSessionDraft.ts'

/** A text that is not sent yet, for whoever typed it alone: others may sign in to the same window. */
export const useOwnDraft = (key: string) => useSessionDraft(`${useAuth().user?.id} ${key}`)
