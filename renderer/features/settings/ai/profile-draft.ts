import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import type { ProfileForm } from './profile-form.ts'

function read(stored: string): Partial<ProfileForm> {
  try {
    return JSON.parse(stored || '{}') as Partial<ProfileForm>
  } catch {
    return {}
  }
}

/** What was changed of an account and is not saved yet outlives a reload; its key doesn't, which is kept nowhere. */
export function useProfileDraft(name: string, original: ProfileForm) {
  const [stored, store] = useSessionDraft(`ai-profile.${name}`)
  const changes = read(stored)
  return {
    form: { ...original, ...changes },
    change: (more: Partial<ProfileForm>) => store(JSON.stringify({ ...changes, ...more })),
    forget: () => store(''),
  }
}
