import { useAuth } from '../../../contexts/auth.tsx'
import { leaveLastWorkspace } from '../../../contexts/session/after-workspace.ts'
import type { WorkspacePair } from '../../../contexts/session/last-workspace.ts'

/** Called once a workspace was left or deleted, before the way leads elsewhere: else it would lead back there. */
export function useGoneWorkspace() {
  const { updatePreferences } = useAuth()
  return (gone: WorkspacePair) =>
    leaveLastWorkspace(gone, () => updatePreferences({ lastOrgSlug: null, lastWsSlug: null }))
}
