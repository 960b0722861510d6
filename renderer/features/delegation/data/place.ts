import { useAuth } from '../../../contexts/auth.tsx'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'

/** Whose inbox it is, and of which workspace. */
export function usePlace() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const userId = useAuth().user?.id ?? ''
  return { orgSlug, wsSlug, userId, wsBase: workspacePath({ orgSlug, wsSlug }) }
}

export type Place = ReturnType<typeof usePlace>

/** Everything that is kept of an inbox in the query cache lies below this. */
export const inboxKey = ({ userId, orgSlug, wsSlug }: Place) => ['delegation', userId, orgSlug, wsSlug]
